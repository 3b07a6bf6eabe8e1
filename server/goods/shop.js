import { kindRecord } from '../items.js';
import { Refusal } from '../refusal.js';
import { BUILDING, effectOf } from '../structures.js';

/** What each tab of the shop sells. */
const TABS = {
  1: ({ i_type, i_part }) => i_type === 'EQUIP' && i_part === 'HAND',
  2: ({ i_type, i_part }) => i_type === 'EQUIP' && i_part !== 'HAND',
  3: ({ i_type }) => i_type !== 'EQUIP',
};

const isOffered = ({ account, character, data }, { i_isSale, i_grade, i_useJob }) =>
  i_isSale && i_grade <= effectOf(account, BUILDING.shop, data) && [0, character.job].includes(i_useJob);

/** What the shop sells to the character. When a tab holds more than its slots, the finest come first. */
export function offers(goods, shopNo) {
  const { data } = goods;
  if (!Object.hasOwn(TABS, shopNo)) throw new Refusal('badRequest');
  return data.items
    .filter((kind) => TABS[shopNo](kind) && isOffered(goods, kind))
    .sort((a, b) => b.i_grade - a.i_grade)
    .slice(0, data.gameConfig.shopSlotCnt)
    .map((kind, i) => kindRecord(kind, { i_cnt: 1, i_slotNo: i + 1 }));
}

export function buy(goods, iNo, count) {
  const kind = goods.data.item(iNo);
  if (!kind || !isOffered(goods, kind)) throw new Refusal('notSold');
  goods.pay(kind.i_price * count, kind.i_priceType);
  return goods.add(iNo, count);
}

import { kindRecord } from '../goods/items.js';
import { addTexts, Refusal } from '../refusal.js';
import { BUILDING, effectOf } from '../village/structures.js';

addTexts({
  notSold: { kr: '상점에서 팔지 않는 아이템이에요.', en: 'The shop does not sell this item.' },
});

/** What each tab of the shop sells. */
const TABS = {
  1: ({ i_type, i_part }) => i_type === 'EQUIP' && i_part === 'HAND',
  2: ({ i_type, i_part }) => i_type === 'EQUIP' && i_part !== 'HAND',
  3: ({ i_type }) => i_type !== 'EQUIP',
};

const isOffered = ({ account, character, data }, { i_isSale, i_grade, i_useJob }) =>
  i_isSale && i_grade <= effectOf(account, BUILDING.shop, data) && [0, character.job].includes(i_useJob);

/** What the shop sells to the character. When a tab has more than its slots hold, those about its level. */
export function offers(goods, shopNo) {
  const { character, data } = goods;
  if (!Object.hasOwn(TABS, shopNo)) throw new Refusal('badRequest');
  const distance = ({ i_reqLevel }) => Math.abs(i_reqLevel - character.level);
  return data.items
    .filter((kind) => TABS[shopNo](kind) && isOffered(goods, kind))
    .sort((a, b) => distance(a) - distance(b))
    .slice(0, data.gameConfig.shopSlotCnt)
    .sort((a, b) => b.i_grade - a.i_grade || a.i_no - b.i_no)
    .map((kind, i) => kindRecord(kind, { i_cnt: 1, i_slotNo: i + 1 }));
}

export function buy(goods, iNo, count) {
  const kind = goods.data.item(iNo);
  if (!kind || !isOffered(goods, kind)) throw new Refusal('notSold');
  goods.pay(kind.i_price * count, kind.i_priceType);
  return goods.add(iNo, count);
}

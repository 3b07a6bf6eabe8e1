import { itemRecord } from '../goods/items.js';
import { addTexts, Refusal } from '../refusal.js';

addTexts({
  notBound: { kr: '귀속된 장비만 넣을 수 있어요.', en: 'Only items that are bound to a character fit in.' },
  cubeFull: { kr: '큐브가 가득 찼어요.', en: "The devil's cube is full." },
});

const SLOTS = 9;

const itemsIn = ({ devilCube = [] }) => devilCube;

/** The characters of an account share it. "devil_cube" is how many seals there are to pay with. */
export const cubeInfo = ({ account, data }) => ({
  itemList: itemsIn(account).map((item, i) => itemRecord({ ...item, slotNo: i + 1 }, 0, data)),
  devil_cube: account.seal ?? 0,
});

/** A seal for each grade of an item that is bound to a character. */
export function cubePrice(goods, rNo) {
  const item = goods.find(rNo);
  if (!item.owner) throw new Refusal('notBound');
  return item.grade ?? goods.kind(item).i_grade;
}

export function putIntoCube(goods, rNo) {
  const { account } = goods;
  const price = cubePrice(goods, rNo);
  if (itemsIn(account).length >= SLOTS) throw new Refusal('cubeFull');
  goods.pay(price, 'SEAL');
  account.devilCube = [...itemsIn(account), goods.take(rNo)];
}

/** The cube has made the item forget its owner. */
export function takeFromCube(goods, rNo) {
  const { account } = goods;
  const item = itemsIn(account).find((one) => one.rNo === rNo);
  if (!item) throw new Refusal('itemGone');
  const { owner, ...free } = item;
  goods.put(free);
  account.devilCube = itemsIn(account).filter((one) => one !== item);
}

import { addTexts, Refusal } from '../refusal.js';

addTexts({
  bagFull: { kr: '가방에 빈칸이 없어요.', en: 'Your bag is full.' },
  itemGone: { kr: '가지고 있지 않은 아이템이에요.', en: 'You do not have this item.' },
  notWorn: { kr: '착용할 수 없는 아이템이에요.', en: 'This item cannot be worn.' },
  otherJob: { kr: '다른 직업의 아이템이에요.', en: 'This item is for another job.' },
  lowLevel: { kr: '레벨이 부족해요.', en: 'Your level is too low.' },
  otherOwner: { kr: '다른 캐릭터에게 귀속된 아이템이에요.', en: 'This item is bound to another character.' },
  notReady: { kr: '퀵슬롯에 넣을 수 없는 아이템이에요.', en: 'This item does not go into a quick slot.' },
  quickSlotsFull: { kr: '빈 퀵슬롯이 없어요.', en: 'All quick slots are taken.' },
});

/** What is worn lies in the slots -1 to -9, one for each part. */
const PARTS = ['HEAD', 'CHEST', 'FOOT', 'HAND', 'SHOULDER', 'WAIST', 'NECK', 'FINGER', 'RUNE'];
const FIRST_QUICK_SLOT = -100;
export const QUICK_SLOTS = [-100, -101, -102, -103];

export const wornSlot = ({ i_part }) => -1 - PARTS.indexOf(i_part);
export const isWorn = ({ slotNo }) => slotNo < 0 && slotNo > FIRST_QUICK_SLOT;
export const isReady = ({ slotNo }) => QUICK_SLOTS.includes(slotNo);

const itemIn = ({ character }, slotNo) => character.items.find((item) => item.slotNo === slotNo);

/** Puts on an item of the bag. What was worn there before goes into its slot, and is returned. */
export function wear(goods, rNo) {
  const item = goods.find(rNo);
  const kind = goods.kind(item);
  const { character } = goods;
  if (kind.i_type !== 'EQUIP') throw new Refusal('notWorn');
  if (kind.i_useJob && kind.i_useJob !== character.job) throw new Refusal('otherJob');
  if (kind.i_reqLevel > character.level) throw new Refusal('lowLevel');
  if (item.owner && item.owner !== character.no) throw new Refusal('otherOwner');
  const before = itemIn(goods, wornSlot(kind));
  if (before) before.slotNo = item.slotNo;
  item.slotNo = wornSlot(kind);
  if (kind.i_belong) item.owner = character.no;
  return { item, before };
}

/** Takes off what is worn, into a free slot of the bag. */
export function takeOff(goods, rNo) {
  const item = goods.character.items.find((one) => one.rNo === rNo && isWorn(one));
  if (!item) throw new Refusal('itemGone');
  goods.needRoom();
  [item.slotNo] = goods.freeSlots;
  return item;
}

/**
 * Makes a stack of the bag ready for the battle: in the quick slot asked for, or with 0 where its kind already is or
 * where there is room. Returns it, and as `before` what it has pushed back into the bag.
 */
export function makeReady(goods, rNo, slotNo) {
  const item = goods.find(rNo);
  const kind = goods.kind(item);
  if (kind.i_type !== 'USE') throw new Refusal('notReady');
  if (kind.i_reqLevel > goods.character.level) throw new Refusal('lowLevel');
  const same = QUICK_SLOTS.find((slot) => itemIn(goods, slot)?.no === item.no);
  const target = slotNo === 0 ? (same ?? QUICK_SLOTS.find((slot) => !itemIn(goods, slot))) : slotNo;
  if (target === undefined) throw new Refusal('quickSlotsFull');
  if (!QUICK_SLOTS.includes(target)) throw new Refusal('badRequest');

  const there = itemIn(goods, target);
  if (there?.no === item.no) {
    there.count += goods.take(rNo).count;
    return { item: there };
  }
  const free = item.slotNo;
  item.slotNo = target;
  return { item, before: there && returnToBag(goods, there, free) };
}

/** Takes a stack out of the quick slots. */
export function takeBack(goods, rNo) {
  const item = goods.character.items.find((one) => one.rNo === rNo && isReady(one));
  if (!item) throw new Refusal('itemGone');
  const { item: back } = returnToBag(goods, item, goods.freeSlots[0]);
  return back;
}

/** Onto the stack of its kind or into the given slot; `count` is how many came. */
function returnToBag(goods, item, slotNo) {
  const { count } = item;
  const stack = goods.bag.find(({ no }) => no === item.no);
  if (stack) {
    goods.split(item, count);
    stack.count += count;
    return { item: stack, count };
  }
  if (!slotNo) throw new Refusal('bagFull');
  item.slotNo = slotNo;
  return { item, count };
}

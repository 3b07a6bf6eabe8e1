import { addTexts, Refusal } from '../refusal.js';

addTexts({
  slotClosed: { kr: '아직 열리지 않은 칸이에요.', en: 'This slot is still locked.' },
});

/**
 * Moves an item, or `count` of a stack, to a slot of the bag or the storage. A stack of the same kind there grows, any
 * other item there changes places. Returns the number of what was moved: a part of a stack gets a new one.
 */
export function moveItem(goods, { rNo, count, slotNo, isToStorage }) {
  const item = goods.findAnywhere(rNo);
  const [from, to] = [goods.listOf(item), isToStorage ? goods.storage : goods.character.items];
  const slots = isToStorage ? goods.storageSlots : goods.character.bagSlots;
  if (!Number.isInteger(slotNo) || slotNo < 1 || slotNo > slots) throw new Refusal('slotClosed');
  if (!Number.isInteger(count) || count < 1 || count > item.count) throw new Refusal('tooMany');

  const there = to.find((one) => one.slotNo === slotNo);
  if (there === item) return rNo;
  if (there?.no === item.no && goods.kind(item).i_isBundle) {
    goods.split(item, count);
    there.count += count;
    return there.rNo;
  }
  if (there) {
    shift(there, to, from, item.slotNo);
    shift(item, from, to, slotNo);
    return rNo;
  }
  const piece = { ...goods.split(item, count), slotNo };
  to.push(piece);
  return piece.rNo;
}

function shift(item, from, to, slotNo) {
  from.splice(from.indexOf(item), 1);
  to.push(item);
  item.slotNo = slotNo;
}

const TYPES = ['EQUIP', 'USE', 'CONSUME', 'MATERIAL', 'RECIPE', 'FRING', 'ETC'];

/** One stack a kind, then everything in order from the first slot on: by type, the best first. */
export function tidyBag(goods) {
  const { bag, character } = goods;
  for (const item of bag) {
    const first = bag.find((one) => one.no === item.no);
    if (first === item || !goods.kind(item).i_isBundle) continue;
    first.count += item.count;
    character.items.splice(character.items.indexOf(item), 1);
  }
  const rank = (item) => {
    const { i_type, i_grade, i_reqLevel } = goods.kind(item);
    return [TYPES.indexOf(i_type), -(item.grade ?? i_grade), -i_reqLevel, item.no, item.rNo];
  };
  const inOrder = goods.bag.map((item) => ({ item, rank: rank(item) }));
  inOrder.sort((a, b) => a.rank.map((value, i) => value - b.rank[i]).find((difference) => difference) ?? 0);
  inOrder.forEach(({ item }, i) => (item.slotNo = i + 1));
}

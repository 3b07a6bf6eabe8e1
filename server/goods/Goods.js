import { addTexts, Refusal } from '../refusal.js';
import { BUILDING, effectOf } from '../village/structures.js';
import { itemRecord } from './items.js';

addTexts({
  noDiamonds: { kr: '다이아가 부족해요.', en: 'Not enough diamonds.' },
  noGold: { kr: '골드가 부족해요.', en: 'Not enough gold.' },
  noSeals: { kr: '인장이 부족해요.', en: 'Not enough seals.' },
  noCrystals: { kr: '크리스탈이 부족해요.', en: 'Not enough crystals.' },
  noEventPoints: { kr: '이벤트 포인트가 부족해요.', en: 'Not enough event points.' },
  lent: {
    kr: '마을에서 빌려준 장비라 여기에는 쓸 수 없어요.',
    en: 'The village has only lent you this. It cannot be used here.',
  },
  tooMany: { kr: '가진 것보다 많은 수량이에요.', en: 'You do not have that many.' },
  fewMaterials: { kr: '재료가 부족해요.', en: 'Not enough materials.' },
});

/** Where the account keeps each currency, and what it hears when it has too little. */
const PURSES = {
  GOLD: { key: 'gold', refusal: 'noGold' },
  DIAMOND: { key: 'diamond', refusal: 'noDiamonds' },
  SEAL: { key: 'seal', refusal: 'noSeals' },
  CRYSTAL: { key: 'crystal', refusal: 'noCrystals' },
  EVENT_POINT: { key: 'eventPoints', refusal: 'noEventPoints' },
};

const isCount = (value) => Number.isSafeInteger(value) && value > 0;

/**
 * What a character owns, and the account's wallet and storage. Everything here either happens or throws a Refusal.
 *
 * An item is `{ rNo, no, count, slotNo }` and what sets it apart from others of its kind: `enchant`, `magic`, `options`
 * (a list of [number, value]), `grade`, `base`, `transcended`, `dura`, `owner`, and `isLent` for what can only be worn.
 * Slots of the bag and the storage count from 1; what is worn and the quick slots lie below 0 (equipment.js).
 */
export class Goods {
  constructor({ account, character }, { data, store }) {
    if (!character) throw new Refusal('notEntered');
    account.storage ??= [];
    Object.assign(this, { account, character, data, store });
  }

  // The wallet.

  /** As the replies show it. */
  get wallet() {
    return { gold: this.account.gold, diamond: this.account.diamond, seal: this.account.seal ?? 0 };
  }

  pay(amount, currency = 'GOLD') {
    const { key, refusal } = PURSES[currency];
    if (amount !== 0 && !isCount(amount)) throw new Refusal('badRequest');
    if ((this.account[key] ?? 0) < amount) throw new Refusal(refusal);
    this.account[key] = (this.account[key] ?? 0) - amount;
  }

  earn(amount, currency = 'GOLD') {
    const { key } = PURSES[currency];
    if (amount !== 0 && !isCount(amount)) throw new Refusal('badRequest');
    this.account[key] = (this.account[key] ?? 0) + amount;
  }

  // The bag.

  kind(item) {
    return this.data.item(item.no);
  }

  get bag() {
    return this.character.items.filter(({ slotNo }) => slotNo > 0).sort((a, b) => a.slotNo - b.slotNo);
  }

  get freeSlots() {
    const taken = new Set(this.bag.map(({ slotNo }) => slotNo));
    return Array.from({ length: this.character.bagSlots }, (_, i) => i + 1).filter((slotNo) => !taken.has(slotNo));
  }

  /** For what needs room before it is known what comes. */
  needRoom(slots = 1) {
    if (this.freeSlots.length < slots) throw new Refusal('bagFull');
  }

  /** How many free slots all of these need together, each `{ no, count }`. */
  slotsFor(items) {
    const kinds = items.map(({ no, count }) => ({ ...this.data.item(no), count }));
    const things = kinds.filter(({ i_desc }) => !i_desc?.money);
    const stacks = new Set(things.filter(({ i_isBundle }) => i_isBundle).map(({ i_no }) => i_no));
    const newStacks = [...stacks].filter((no) => this.count(no) === 0).length;
    return newStacks + things.reduce((sum, { i_isBundle, count }) => sum + (i_isBundle ? 0 : count), 0);
  }

  fits(items) {
    return this.freeSlots.length >= this.slotsFor(items);
  }

  /** An item in the bag. */
  find(rNo) {
    const item = this.character.items.find((one) => one.rNo === rNo && one.slotNo > 0);
    if (!item) throw new Refusal('itemGone');
    return item;
  }

  /** How many of a kind the bag holds, in all its stacks. */
  count(no) {
    return this.bag.reduce((sum, item) => sum + (item.no === no ? item.count : 0), 0);
  }

  /**
   * New items of a kind, on the stack that there is or in free slots; money goes into the wallet. `marks` is what sets
   * them apart, such as `{ enchant: 3 }`. Returns the items of the bag that they became or joined.
   */
  add(no, count = 1, marks = {}) {
    const kind = this.data.item(no);
    if (!kind || !isCount(count)) throw new Refusal('badRequest');
    if (kind.i_desc?.money) {
      this.earn(count, kind.i_desc.money);
      return [];
    }
    if (kind.i_isBundle) return [this.put({ no, count, ...marks })];
    this.needRoom(count);
    return Array.from({ length: count }, () => this.put({ no, count: 1, ...marks }));
  }

  /** An item that comes from elsewhere, such as one that `take` gave out. */
  put(item) {
    const stack = this.kind(item).i_isBundle && this.bag.find(({ no }) => no === item.no);
    if (stack) {
      stack.count += item.count;
      return stack;
    }
    this.needRoom();
    const own = { rNo: this.store.nextNo(), ...item, slotNo: this.freeSlots[0] };
    this.character.items.push(own);
    return own;
  }

  /** Takes an item, or `count` of a stack, out of the bag and returns it, for whoever gets it. */
  take(rNo, count = this.find(rNo).count) {
    if (this.find(rNo).isLent) throw new Refusal('lent');
    return this.split(this.find(rNo), count);
  }

  /** Uses up materials of a kind, from as many stacks as it needs. */
  spend(no, count) {
    if (!isCount(count)) throw new Refusal('badRequest');
    if (this.count(no) < count) throw new Refusal('fewMaterials');
    let rest = count;
    for (const item of this.bag.filter((one) => one.no === no)) {
      const part = Math.min(rest, item.count);
      if (part > 0) this.split(item, part);
      rest -= part;
    }
  }

  // The storage, which all characters of the account share.

  get storage() {
    return this.account.storage;
  }

  get storageSlots() {
    return effectOf(this.account, BUILDING.storage, this.data) * this.data.gameConfig.storageSlotCnt;
  }

  // For both.

  /** An item in the bag or in the storage: not what is worn or ready for the battle. */
  findAnywhere(rNo) {
    return this.storage.find((item) => item.rNo === rNo) ?? this.find(rNo);
  }

  listOf(item) {
    return this.storage.includes(item) ? this.storage : this.character.items;
  }

  /** Takes `count` off an item wherever it is. What is left keeps its number, so a part gets a new one. */
  split(item, count) {
    if (!isCount(count) || count > item.count) throw new Refusal('tooMany');
    const { slotNo, ...piece } = item;
    if (count < item.count) {
      item.count -= count;
      return { ...piece, rNo: this.store.nextNo(), count };
    }
    const list = this.listOf(item);
    list.splice(list.indexOf(item), 1);
    return piece;
  }

  sell(rNo, count) {
    const item = this.findAnywhere(rNo);
    const sold = this.record(item);
    this.split(item, count);
    this.earn(sold.i_price * count);
    return { sold, remaining: sold.i_cnt - count };
  }

  /** An item as the client reads it. */
  record(item) {
    return itemRecord(item, this.storage.includes(item) ? 0 : this.character.no, this.data);
  }

  records(items) {
    return items.map((item) => this.record(item));
  }
}

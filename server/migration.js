import { BAG_SLOTS } from './characterInfo/characters.js';
import { rateInvented } from './characterInfo/ratings.js';
import { startingItems } from './characterSelect/startingItems.js';
import { isReady, isWorn, QUICK_SLOTS, wornSlot } from './goods/equipment.js';
import { foundGuilds } from './guild/invented.js';
import { putLetter } from './post/mail.js';

/** Kinds of items that have another number since version 1. */
const RENUMBERED = { 1: 51, 2: 52, 3: 53, 4: 54, 5: 55, 6: 56, 8: 57, 9: 106, 17: 1017 };

/** What changed in the state file, in order: the state's version says how many of these it has seen. */
const STEPS = [giveItemsTheirSlots, foundGuilds, rateInvented, shareBuilding];

/** Brings a state file of any age up to date. */
export function migrate(store, data) {
  const { version = 0 } = store.data;
  if (version >= STEPS.length) return;
  for (const step of STEPS.slice(version)) step(store, data);
  store.data.version = STEPS.length;
  store.save();
}

/** What buildings achieve belonged to characters, each of whom could receive it. */
function shareBuilding(store, { achievements }) {
  const numbers = achievements.filter(({ deed }) => deed === 'build').map(({ ach_no }) => ach_no);
  for (const account of store.data.accounts) {
    const records = account.characters.flatMap((character) => character.achievements?.ever ?? []);
    const known = (name) => numbers.filter((no) => records.some((record) => record[name].includes(no)));
    account.achievements = { deeds: {}, announced: known('announced'), received: known('received') };
  }
}

/** Items had no slots but for the weapon, no character had potions of its own, and stacks of a kind lay apart. */
function giveItemsTheirSlots(store, data) {
  for (const account of store.data.accounts) {
    for (const letter of account.mail ?? []) {
      letter.no ??= store.nextNo();
      letter.itemNo = RENUMBERED[letter.itemNo] ?? letter.itemNo;
    }
    for (const character of account.characters) {
      character.bagSlots ??= BAG_SLOTS;
      if (!character.items) {
        // From a time when nobody owned anything.
        character.items = startingItems(character.job, data, store);
        continue;
      }
      const old = character.items.map((item) => ({ ...item, no: RENUMBERED[item.no] ?? item.no }));
      character.items = [];
      for (const item of old) if (data.item(item.no)) settle(item, { account, character }, { data, store });
      const potions = character.items.filter(({ no }) => data.item(no).i_type === 'USE');
      potions.slice(0, QUICK_SLOTS.length).forEach((item, i) => (item.slotNo = QUICK_SLOTS[i]));
    }
  }
  for (const talk of store.data.itemTalks ?? []) talk.iNo = RENUMBERED[talk.iNo] ?? talk.iNo;
}

/** Worn, on the stack of its kind, or in the next slot of the bag; what finds no room there comes by mail. */
function settle(item, { account, character }, { data, store }) {
  const { items } = character;
  const kind = data.item(item.no);
  const stack = kind.i_isBundle && items.find(({ no }) => no === item.no);
  const inBag = items.filter((one) => !isWorn(one) && !isReady(one)).length;
  if (item.slotNo < 0 && kind.i_type === 'EQUIP') items.push({ ...item, slotNo: wornSlot(kind) });
  else if (stack) stack.count += item.count;
  else if (inBag < character.bagSlots) items.push({ ...item, slotNo: inBag + 1 });
  else putLetter(account, { itemNo: item.no, count: item.count }, store);
}

import { giveOrMail, itemForClient } from '../goods/leftovers.js';
import { notify } from '../notify.js';
import { GOLD_POUCH } from '../post/mail.js';
import { addTexts, Refusal, textFor } from '../refusal.js';
import { BUILDING, effectOf } from '../village/structures.js';
import { findFring, fringRecord, fringsOf, grow, kindOf, levelOf } from './records.js';

addTexts({
  fringSlotsFull: { kr: '더 이상 프링을 보낼 수 없어요.', en: 'You cannot send out any more frings.' },
  adventureOver: { kr: '이미 끝난 모험이에요.', en: 'This adventure is already over.' },
  adventureRuns: { kr: '아직 모험이 끝나지 않았어요.', en: 'This adventure is not over yet.' },
  fringBack: { kr: '프링이 모험에서 돌아왔어요!', en: 'A fring is back from its adventure!' },
});

const FIRST_SLOTS = 3;
const MAX_SLOTS = 8;
const MINUTE_MS = 60 * 1000;

/** How often a fring succeeds, in percent: less in harder dungeons, more with its level, its grade and at home. */
const EASIEST = 90;
const HARDEST = 20;
const PER_DUNGEON_LEVEL = 2.5;
const PER_GRADE = 5;
const AT_HOME = 10;

const EXP_PART = 0.5; // of what the dungeon's battle gives
const EXP_PART_FAILED = 0.15;
const GOLD_FACTOR = 3;
/** What frings find, by the dungeon's level: berries, fabrics, and what the smithy works with. */
const TREASURES = [
  { from: 1, items: [49, 1, 42, 51] },
  { from: 10, items: [49, 2, 43, 52] },
  { from: 20, items: [49, 3, 44, 58] },
];
const EGG = 48;
const EGG_CHANCE = 0.08;

export const slotsOf = (character) => character.fringSlots ?? FIRST_SLOTS;

export function addSlot({ goods, character }, { data }) {
  if (slotsOf(character) >= MAX_SLOTS) throw new Refusal('allSlotsOpen');
  goods.pay(data.gameConfig.addFringSlotDiamondCnt, 'DIAMOND');
  character.fringSlots = slotsOf(character) + 1;
}

const isBack = ({ adventure }, now) => adventure !== undefined && adventure.end <= now;

/** For the badge of the frings' house. It is asked for without a character, for the one who is in the village. */
export function returnedFrings({ character, playing }, { clock }) {
  const owner = character ?? playing;
  return owner ? fringsOf(owner).filter((fring) => isBack(fring, clock())).length : 0;
}

/** Tells players who are there when one of their frings comes home. */
export function announceReturns(game) {
  for (const { account, playing } of game.players) {
    const back = playing?.frings?.filter((fring) => isBack(fring, game.clock()) && !fring.adventure.isAnnounced) ?? [];
    if (back.length === 0) continue;
    for (const { adventure } of back) adventure.isAnnounced = true;
    notify(game, account, ({ language }) => ({ sKey: 'fringBack', addFring: 1, msg: textFor('fringBack', language) }));
  }
}

// Before it leaves.

function findDungeon(dNo, data) {
  const dungeon = data.dungeon(dNo);
  if (!dungeon?.d_isEnable || dungeon.d_difficulty !== 'NORMAL' || !dungeon.d_chapter) throw new Refusal('dungeonClosed');
  return dungeon;
}

const plainRate = ({ d_orgLv: level }) => Math.round(Math.max(HARDEST, EASIEST - PER_DUNGEON_LEVEL * (level - 1)));

function rateOf(fring, dungeon, data) {
  const home = kindOf(fring, data).f_chapter === dungeon.d_chapter ? AT_HOME : 0;
  const skill = Math.floor(levelOf(fring, data) / 2) + PER_GRADE * (fring.grade - 1);
  return Math.min(100, plainRate(dungeon) + skill + home);
}

/** A dungeon with the fring that was chosen for it or is there, or a fring with the dungeon where it is. */
export function describe({ character }, { type, dNo, rNo }, game) {
  if (type !== 'DUNGEON' && type !== 'FRING') throw new Refusal('badRequest');
  const inDungeon = type === 'DUNGEON' && fringsOf(character).find(({ adventure }) => adventure?.dNo === dNo);
  const fring = rNo ? findFring(character, rNo) : inDungeon;
  const place = type === 'DUNGEON' ? dNo : (fring?.adventure?.dNo ?? 0);
  return {
    dNo: place,
    ...(fring && { fringInfo: fringRecord(fring, game) }),
    ...(place > 0 ? describeRates(fring, findDungeon(place, game.data), game.data) : { successRate: 0, defaultRate: 0 }),
  };
}

function describeRates(fring, dungeon, data) {
  const defaultRate = plainRate(dungeon);
  return { defaultRate, successRate: fring ? (fring.adventure?.rate ?? rateOf(fring, dungeon, data)) : defaultRate };
}

export function explore({ goods, character }, { rNo, dNo }, { data, store, clock }) {
  const fring = findFring(character, rNo);
  const dungeon = findDungeon(dNo, data);
  if (fring.adventure) throw new Refusal('fringAway');
  if (goods.character.level < dungeon.d_reqLv) throw new Refusal('lowLevel');
  const away = fringsOf(character).filter(({ adventure }) => adventure).length;
  if (away >= slotsOf(character)) throw new Refusal('fringSlotsFull');
  const end = clock() + kindOf(fring, data).f_cTime * 1000;
  fring.adventure = { no: store.nextNo(), dNo, end, rate: rateOf(fring, dungeon, data) };
}

// On its way, and back.

function findAdventurer(character, advNo) {
  const fring = fringsOf(character).find(({ adventure }) => adventure && adventure.no === advNo);
  if (!fring) throw new Refusal('adventureOver');
  return fring;
}

/** The price is that of the whole minutes left, ten by ten. Who has seen a lower one is asked again. */
export function finishNow({ goods, character }, { advNo, price }, { data, clock }) {
  const fring = findAdventurer(character, advNo);
  if (isBack(fring, clock())) throw new Refusal('adventureOver');
  const minutes = Math.floor((fring.adventure.end - clock()) / MINUTE_MS);
  const now = Math.ceil(minutes / 10) * data.gameConfig.fringFinNow;
  if (!(price >= now)) return { refreshPrice: now };
  goods.pay(now, 'DIAMOND');
  Object.assign(fring.adventure, { end: clock(), isAnnounced: true });
  return goods.wallet;
}

/** The fring is told as it was on its return: the result screen shows how it grows from there. */
export function collect(player, advNo, game) {
  const { account, character, goods } = player;
  const { data, clock, random } = game;
  if (!isBack(findAdventurer(character, advNo), clock())) throw new Refusal('adventureRuns');
  const { dNo, rate } = findAdventurer(character, advNo).adventure;
  const dungeon = data.dungeon(dNo);
  const isSuccess = random() * 100 < rate;
  const items = isSuccess ? findTreasure(dungeon, effectOf(account, BUILDING.frings, data), random) : [];
  const fits = giveOrMail(goods, items, advNo, game);

  const fring = findAdventurer(character, advNo);
  const fringInfo = { ...fringRecord(fring, game), is_success: isSuccess ? 1 : 0 };
  delete fring.adventure;
  const exp = Math.round(dungeon.d_reward.exp * (isSuccess ? EXP_PART : EXP_PART_FAILED));
  return {
    ...{ fringInfo, isInvenOpen: fits ? 0 : 1, ...grow(fring, exp, data) },
    ...(fits && { rewardList: items.map((item, i) => itemForClient(item, data, i)) }),
  };
}

/** Gold, two kinds of other things, and now and then an egg. */
function findTreasure({ d_orgLv: level, d_reward: { gold } }, bonus, random) {
  const raise = (count) => Math.round(count * (1 + bonus / 100));
  const { items } = TREASURES.findLast(({ from }) => from <= level);
  const first = Math.floor(random() * items.length);
  const second = (first + 1 + Math.floor(random() * (items.length - 1))) % items.length;
  return [
    { no: GOLD_POUCH, count: raise(gold * GOLD_FACTOR) },
    ...[first, second].map((i) => ({ no: items[i], count: raise(2 + Math.floor(random() * 4)) })),
    ...(random() < EGG_CHANCE ? [{ no: EGG, count: 1 }] : []),
  ];
}

import { entryOf, isAlive, nameOf } from './units.js';
import { changeMp, silently } from './vitals.js';

const FIRST_COUNT = 10;
const COUNT_A_DEATH = 3;
const MAX_COUNT = 25;
const PRICE = 5;
const STEP_MS = 1000;
/** The owner's client paces the count. When it keeps silent, the server counts on after this time. */
const LATE_MS = 3000;

/** Waiting grows with every death. The tutorial's hero stays down, as does everybody in an arena. */
export function startRevival(battle, member) {
  if (member.isEscaped) return;
  member.deaths += 1;
  if (battle.isTutorial || battle.kind.isArena) return;
  member.revivalCount = Math.min(FIRST_COUNT + COUNT_A_DEATH * (member.deaths - 1), MAX_COUNT);
  sendCount(battle, member);
}

export const revivalPrice = (member) => PRICE * (member.paidRevivals + 1);

const countOf = (member) => ({
  type: '25',
  ...nameOf(member.unit),
  count: member.revivalCount,
  price: revivalPrice(member),
});

function sendCount(battle, member) {
  member.countedAt = battle.now;
  battle.send(countOf(member));
}

/** Those who came back to the battle see their count at once. */
export function showCount(battle, member) {
  if (member.revivalCount >= 0) battle.send(countOf(member), { only: member });
}

export function countDown(battle, member) {
  if (member.revivalCount < 0 || battle.now - member.countedAt < STEP_MS * 0.8) return;
  member.revivalCount -= 1;
  if (member.revivalCount > 0) sendCount(battle, member);
  else revive(battle, member, battle.startCell(member.slot), 0.6);
}

export function countOverdue(battle) {
  for (const member of battle.members) if (battle.now - member.countedAt > LATE_MS) countDown(battle, member);
}

/** Up again at once, where the character lies, with all its strength. */
export function buyRevival(battle, member, store) {
  const price = revivalPrice(member);
  if (member.revivalCount < 0 || isAlive(member.unit)) return;
  if (member.account.diamond < price) return battle.refuse(member, 'noDiamonds');
  member.account.diamond -= price;
  store.save();
  member.paidRevivals += 1;
  battle.send({ type: '28', ...nameOf(member.unit), value: member.account.diamond });
  revive(battle, member, member.unit, 1);
}

function revive(battle, member, { x, y }, share) {
  const { unit } = member;
  member.revivalCount = -1;
  battle.place(unit, { x, y });
  unit.hp = Math.round(unit.maxHp * share);
  const recUnitList = [{ ...entryOf(unit), beforeHp: 0, valueList: [{ ...silently(unit.hp), isEffect: 0 }] }];
  battle.send({ type: '24', ...nameOf(unit), x, y, recUnitList });
  changeMp(battle, null, [{ unit, value: Math.round(unit.maxMp * share) - unit.mp }]);
}

import { removeBuff } from './buffs.js';
import { startRevival } from './revival.js';
import { entryOf, isAlive, nameOf } from './units.js';

const NOBODY = { unitType: 'none', no: -1 };

export const silently = (value) => ({ valueType: 'none', value });

/**
 * Changes hit points and tells everybody: `changes` is a list of {unit, parts}, a part {valueType, value}.
 * Shields take their share first; whoever has none left dies.
 */
export function changeHp(battle, source, changes) {
  const living = changes.filter(({ unit, parts }) => isAlive(unit) && parts.length > 0);
  if (living.length === 0) return;
  const recUnitList = living.map(({ unit, parts }) => {
    const beforeHp = unit.hp;
    const valueList = parts.map((part) => {
      const value = part.value < 0 ? absorb(battle, unit, part.value) : Math.min(part.value, unit.maxHp - unit.hp);
      unit.hp += value;
      return { valueType: part.valueType, value, isEffect: part.isEffect ?? 0 };
    });
    countDamage(battle, source, unit, beforeHp - unit.hp);
    return { ...entryOf(unit), beforeHp, valueList };
  });
  battle.send({ type: '22', ...(source ? nameOf(source) : NOBODY), recUnitList });
  for (const { unit } of living) if (unit.hp <= 0) die(battle, unit);
}

function absorb(battle, unit, value) {
  for (const buff of [...unit.buffs.values()].filter((one) => one.optionKey === 'shield')) {
    const taken = Math.min(buff.value, -value);
    buff.value -= taken;
    value += taken;
    if (buff.value <= 0) removeBuff(battle, unit, buff.buffKey);
  }
  return value || 0;
}

function countDamage(battle, source, target, damage) {
  if (damage <= 0 || !source || source.isFoe === target.isFoe) return;
  source.damage += Math.min(damage, target.hp + damage);
  if (target.isFoe) addAggro(battle, source, target, damage);
}

/** Only the owner's client keeps the table; it reports it to the others. */
export function addAggro(battle, character, monster, value, aggroType = 'normal') {
  const amount = aggroType === 'normal' ? Math.ceil((value * character.stats.threat) / 100) : value;
  const target = monster && { targetUnitType: 'M', targetUnitNo: monster.no };
  const recUnitList = [{ ...entryOf(character), aggroType, value: amount, ...target, isEffect: 0 }];
  battle.send({ type: '32', recUnitList }, { only: battle.owner });
}

export function changeMp(battle, source, changes) {
  const recUnitList = changes
    .filter(({ unit }) => isAlive(unit))
    .map(({ unit, value }) => {
      const beforeMp = unit.mp;
      unit.mp = Math.min(Math.max(unit.mp + value, 0), unit.maxMp);
      return { ...entryOf(unit), beforeMp, value: unit.mp - beforeMp, valueType: 'none' };
    });
  if (recUnitList.length > 0) battle.send({ type: '23', ...(source ? nameOf(source) : NOBODY), recUnitList });
}

/** Raises or lowers the most hit points that a unit can have, and what it has now by as much. Nobody dies of it. */
export function changeMaxHp(battle, unit, change) {
  const before = { beforeMaxHp: unit.maxHp, beforeHp: unit.hp };
  unit.maxHp += change;
  unit.hp = Math.min(Math.max(unit.hp + change, 1), unit.maxHp);
  const value = unit.hp - before.beforeHp;
  const recUnitList = [{ ...entryOf(unit), ...before, maxValue: change, valueType: 'none', value, isEffect: 0 }];
  battle.send({ type: '31', ...nameOf(unit), recUnitList });
}

export function die(battle, unit) {
  unit.hp = 0;
  unit.casting = unit.swings = 0;
  unit.landings.clear();
  unit.buffs.clear(); // the clients do the same
  battle.send({ type: '3', ...nameOf(unit) });
  battle.place(unit, null);
  if (!unit.isFoe) startRevival(battle, battle.members[unit.no]);
  else if (unit === battle.boss) bossFalls(battle, unit);
  if ((battle.kind.isAltar || battle.kind.isArena) && battle.foesAreDead) battle.isCleared = true;
}

function bossFalls(battle, boss) {
  const count = 3 + Math.floor(battle.random() * 4);
  battle.eventPoints += count;
  battle.isCleared = true;
  battle.send({ type: '41', ...nameOf(boss), count });
}

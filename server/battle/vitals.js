import { entryOf, isAlive, nameOf } from './units.js';

/** Who has caused a change, if anybody. */
export const sourceOf = (unit) => (unit ? nameOf(unit) : { unitType: 'none', no: -1 });

/** A part of a change of hit points that clients show no number for. */
export const silently = (value) => ({ valueType: 'none', value });

export function changeMp(battle, source, changes) {
  const recUnitList = changes
    .filter(({ unit }) => isAlive(unit))
    .map(({ unit, value }) => {
      const beforeMp = unit.mp;
      unit.mp = Math.min(Math.max(unit.mp + value, 0), unit.maxMp);
      return { ...entryOf(unit), beforeMp, value: unit.mp - beforeMp, valueType: 'none' };
    });
  if (recUnitList.length > 0) battle.send({ type: '23', ...sourceOf(source), recUnitList });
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

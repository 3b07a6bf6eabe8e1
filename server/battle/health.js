import { isTicking, removeBuff } from './buffs.js';
import { startRevival } from './revival.js';
import { entryOf, isAlive, nameOf } from './units.js';
import { sourceOf } from './vitals.js';

/** Percent of the greatest anger that a monster feels, which its provoker gets on top. */
const PROVOKED = 110;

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
      // What talents and shields have left of it may be a fraction.
      const change = part.value < 0 ? absorb(battle, unit, part.value) : Math.min(part.value, unit.maxHp - unit.hp);
      const value = Math.round(change) || 0;
      unit.hp += value;
      return { valueType: part.valueType, value, isEffect: part.isEffect ?? 0 };
    });
    countDamage(battle, source, unit, beforeHp - unit.hp);
    return { ...entryOf(unit), beforeHp, valueList };
  });
  battle.send({ type: '22', ...sourceOf(source), recUnitList });
  for (const { unit } of living) if (unit.hp <= 0) die(battle, unit);
}

/** One second of damage or healing over time. */
export function tickBuff(battle, unit, buffKey) {
  const buff = unit.buffs.get(buffKey);
  if (!buff || !isTicking(buff) || !buff.ticks.allows(battle.now)) return;
  const part =
    buff.optionKey === 'dotHeal'
      ? { valueType: 'normalHeal', value: buff.value }
      : { valueType: 'normalDmg', value: -buff.value };
  changeHp(battle, buff.sender, [{ unit, parts: [part] }]);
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
export function addAggro(battle, character, monster, value) {
  const amount = Math.ceil((value * character.stats.threat) / 100);
  battle.send({ type: '32', recUnitList: [aggroEntry(character, monster, 'normal', amount)] }, { only: battle.owner });
}

/** Draws a monster's anger, and everybody sees upon whom. */
export function provoke(battle, character, monster) {
  const recUnitList = [{ ...aggroEntry(character, monster, 'mostAggroPercent', PROVOKED), isEffect: 1 }];
  battle.send({ type: '32', recUnitList });
}

const aggroEntry = (character, monster, aggroType, value) => ({
  ...entryOf(character),
  ...{ aggroType, value, isEffect: 0 },
  ...(monster && { targetUnitType: 'M', targetUnitNo: monster.no }),
});

export function die(battle, unit) {
  unit.hp = 0;
  unit.casting = unit.swings = 0;
  unit.landings.clear();
  unit.buffs.clear(); // the clients do the same
  unit.coolTimes.clear();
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

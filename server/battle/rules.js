/** The arithmetic of a fight. Nothing here changes a unit. */

function buffValue(unit, ...keys) {
  let sum = 0;
  for (const buff of unit.buffs.values()) if (keys.includes(buff.optionKey)) sum += buff.value ?? 0;
  return sum;
}

const raise = (value, percent) => value * Math.max(0, 1 + percent / 100);

function attackOf(unit) {
  return raise(unit.stats.att, buffValue(unit, 'attPer') - buffValue(unit, 'attPerDown'));
}

function defenceOf(unit, isMagic) {
  return raise(isMagic ? unit.stats.mDef : unit.stats.pDef, buffValue(unit, 'alliesProtection'));
}

/** 50 defence halves what comes in, 150 leaves a quarter. */
const throughDefence = (damage, defence) => (damage * 50) / (50 + defence);

/**
 * A thief strikes twice; who fights from afar is seldom struck and pays for it. A strong blow is the fiercer the more
 * wounds it is struck with.
 */
export function swingFactor({ strikes = 1, range = 1, type, hp, maxHp }, isStrong) {
  const afar = type === 'C' && range > 3 ? 0.9 : 1;
  return ((isStrong ? 250 - (100 * hp) / maxHp : 100) * afar) / strikes;
}

/** One blow as the client shows it. A blow is {factor, flat, isMagic, addCriPer}, the factor in percent of the attack. */
export function rollBlow(attacker, target, { factor = 100, flat = 0, isMagic = false, addCriPer = 0 }, random) {
  if (!isMagic && random() * 100 < target.stats.avoid) return { valueType: 'avoid', value: 0 };
  const isCritical = random() * 100 < attacker.stats.criPer + addCriPer;
  const power = ((attackOf(attacker) * factor) / 100 + flat) * (0.9 + random() * 0.2);
  const damage = throughDefence(power, defenceOf(target, isMagic)) * (isCritical ? attacker.stats.criDmg / 100 : 1);
  return { valueType: isCritical ? 'criticalDmg' : 'normalDmg', value: -Math.max(1, Math.round(damage)) };
}

export function rollHeal(healer, amount, random) {
  const isCritical = random() * 100 < healer.stats.criPer;
  return { valueType: isCritical ? 'criticalHeal' : 'normalHeal', value: Math.round(amount * (isCritical ? 1.5 : 1)) };
}

export function manaCost(unit, skill) {
  const saved = Math.trunc((skill.needMana ?? 0) * unit.stats.savedMana * 0.01) || 0;
  return (skill.needMana ?? 0) - saved;
}

/** How long one normal attack lasts, in seconds: the curve that the client animates it by. */
export function attackSeconds({ attSpeed, attSpeedFactor }) {
  const power = attSpeed ** 1.05;
  const slow = 2 - Math.log(attSpeed) / Math.log(attSpeed + 1000 - power);
  const fast =
    attSpeed < 400
      ? (attSpeed / 2.2) ** 0.4 / 9
      : attSpeed < 600
        ? (9000 - power ** 0.95) / 8000 - 0.2
        : (9000 - power ** 1.05) / 8000 - 0.13;
  return Math.min(slow - fast, 1.37) + (4.9 - attSpeedFactor) * 0.05;
}

/** Votes that end the battle, by how many are connected. */
export const votesToSurrender = (members) => [0, 1, 2, 2, 3, 3][members];

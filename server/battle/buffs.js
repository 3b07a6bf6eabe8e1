import { Pace } from './Pace.js';
import { entryOf, isAlive } from './units.js';
import { changeMaxHp } from './vitals.js';

const BOONS = ['alliesProtection', 'attPer', 'shield', 'addHp', 'speedTotem', 'moveSpdUp', 'dotHeal'];
const TICKING = ['dotHeal', 'dotDmgP', 'dotDmgM'];
/** Clients count down by themselves; what they report a little early is right. */
export const EARLY_MS = 1000;
/** The owner's client ends buffs. When it keeps silent, the server does after this time. */
const LATE_MS = 3000;

export const isTicking = ({ optionKey }) => TICKING.includes(optionKey);

/** Puts a lasting effect on a unit. `buff` is {type, no, optionKey, time, value ...}, the time in seconds. */
export function addBuff(battle, unit, sender, buff) {
  if (!isAlive(unit)) return;
  const buffKey = buff.type === 'TERRAIN' ? `TERRAIN${buff.no}` : `${buff.type}${buff.no}_${buff.optionKey}`;
  const old = unit.buffs.get(buffKey);
  const added = {
    ...buff,
    buffKey,
    sender,
    endsAt: battle.now + buff.time * 1000,
    ticks: old?.ticks ?? new Pace(1000),
  };
  if (buff.optionKey === 'addHp') {
    added.hp = old?.hp ?? Math.round((unit.maxHp * buff.value) / 100);
    if (!old) changeMaxHp(battle, unit, added.hp);
  }
  unit.buffs.set(buffKey, added);
  battle.send({ type: '29', recUnitList: [{ ...entryOf(unit), buffInfo: buffRecord(battle, added) }] });
}

export function buffRecord(battle, { sender, endsAt, ...buff }, kind = 'ADD') {
  return {
    kind,
    no: buff.no,
    type: buff.type,
    isBuff: BOONS.includes(buff.optionKey) ? 1 : 0,
    isDot: isTicking(buff) ? 1 : 0,
    buffGroup: 0,
    buffKey: buff.buffKey,
    optionKey: buff.optionKey,
    time: Math.max(0, (endsAt - battle.now) / 1000),
    ...(buff.value !== undefined && { value: Math.round(buff.value) }),
    ...(buff.value2 !== undefined && { value2: Math.round(buff.value2) }),
    ...(buff.x !== undefined && { x: buff.x, y: buff.y }),
    ...(buff.tileX !== undefined && { tileX: buff.tileX, tileY: buff.tileY }),
    ...(sender && { sendUnitType: sender.type, sendUnitNo: sender.no }),
  };
}

export function removeBuff(battle, unit, buffKey) {
  const buff = unit.buffs.get(buffKey);
  if (!buff) return;
  unit.buffs.delete(buffKey);
  if (buff.hp) changeMaxHp(battle, unit, -buff.hp);
  battle.send({ type: '29', recUnitList: [{ ...entryOf(unit), buffInfo: buffRecord(battle, buff, 'REMOVE') }] });
}

/** A client that ended a buff too soon gets it back. */
export function endBuff(battle, unit, buffKey) {
  const buff = unit.buffs.get(buffKey);
  if (!buff) return;
  if (buff.endsAt - battle.now <= EARLY_MS) return removeBuff(battle, unit, buffKey);
  battle.send({ type: '29', recUnitList: [{ ...entryOf(unit), buffInfo: buffRecord(battle, buff) }] });
}

export function endOverdueBuffs(battle) {
  for (const unit of battle.units()) {
    for (const buff of [...unit.buffs.values()])
      if (buff.endsAt + LATE_MS < battle.now) removeBuff(battle, unit, buff.buffKey);
  }
}

/** Takes away up to `count` harmful effects, those of the ground last: whoever stands there has them back at once. */
export function purify(battle, unit, count) {
  const harmful = [...unit.buffs.values()].filter((buff) => !BOONS.includes(buff.optionKey));
  const isOfGround = ({ type }) => type === 'TERRAIN';
  harmful.sort((one, other) => isOfGround(one) - isOfGround(other));
  for (const buff of harmful.slice(0, count)) removeBuff(battle, unit, buff.buffKey);
}

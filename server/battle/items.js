import { addBuff } from './buffs.js';
import { changeHp, changeMp } from './health.js';
import { isAlive, nameOf } from './units.js';

/** What everybody takes into a battle: quick slot, item, count. What is left goes back to the stores. */
const PROVISIONS = [
  [-100, 1, 3],
  [-101, 3, 3],
];
const COOL_TIME_MS = 1000;

export const provisions = () => PROVISIONS.map(([slotNo, no, count]) => ({ slotNo, no, count, usedAt: -Infinity }));

export function useItem(battle, member, slotNo) {
  const { unit } = member;
  const slot = member.items.find((one) => one.slotNo === slotNo);
  if (!slot || slot.count < 1 || !isAlive(unit) || battle.now - slot.usedAt < COOL_TIME_MS) return;
  slot.count -= 1;
  slot.usedAt = battle.now;
  battle.send({ type: '9', ...nameOf(unit), itemSlotNo: slotNo, count: slot.count });

  const { hp, mp, value, time } = battle.data.items.find((item) => item.i_no === slot.no).i_desc;
  if (hp) changeHp(battle, unit, [{ unit, parts: [{ valueType: 'normalHeal', value: hp }] }]);
  if (mp) changeMp(battle, unit, [{ unit, value: mp }]);
  if (time) addBuff(battle, unit, unit, { type: 'ITEM', no: slot.no, optionKey: 'attPer', time, value });
}

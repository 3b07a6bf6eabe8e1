import { addBuff } from './buffs.js';
import { changeHp, changeMp } from './health.js';
import { COOL_TIME_SLACK_MS } from './skills.js';
import { isAlive, nameOf } from './units.js';

const BIG_POTIONS_LEVEL = 10;

/** What everybody takes into a battle, by quick slot: three health and three mana potions that suit the level. */
export function provisions(level) {
  const [health, mana] = level < BIG_POTIONS_LEVEL ? [1, 3] : [2, 4];
  return [
    { slotNo: -100, no: health, count: 3, usedAt: -Infinity },
    { slotNo: -101, no: mana, count: 3, usedAt: -Infinity },
  ];
}

export function useItem(battle, member, slotNo) {
  const { unit } = member;
  const slot = member.items.find((one) => one.slotNo === slotNo);
  if (!slot || slot.count < 1 || !isAlive(unit)) return;
  const { hp, mp, value, time, coolTime } = battle.data.items.find((item) => item.i_no === slot.no).i_desc;
  if (battle.now - slot.usedAt < coolTime * 1000 - COOL_TIME_SLACK_MS) return;
  slot.count -= 1;
  slot.usedAt = battle.now;
  battle.send({ type: '9', ...nameOf(unit), itemSlotNo: slotNo, count: slot.count });
  if (hp) changeHp(battle, unit, [{ unit, parts: [{ valueType: 'normalHeal', value: hp }] }]);
  if (mp) changeMp(battle, unit, [{ unit, value: mp }]);
  if (time) addBuff(battle, unit, unit, { type: 'ITEM', no: slot.no, optionKey: 'attPer', time, value });
}

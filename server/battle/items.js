import { isReady } from '../goods/equipment.js';
import { addBuff } from './buffs.js';
import { changeHp } from './health.js';
import { COOL_TIME_SLACK_MS } from './skills.js';
import { isAlive, nameOf } from './units.js';
import { changeMp } from './vitals.js';

/** What a potion's group raises for a while; the others heal at once. */
const BUFFS = { 3: 'attPer', 10: 'moveSpdUp' };

/** The character's own quick slots. They stay in the battle's list when they are used up. */
export function quickSlots({ items }) {
  return items.filter(isReady).map(({ rNo, slotNo, no, count }) => ({ rNo, slotNo, no, count, usedAt: -Infinity }));
}

export function useItem(battle, member, slotNo, store) {
  const { unit, character } = member;
  const slot = member.items.find((one) => one.slotNo === slotNo);
  if (!slot || slot.count < 1 || !isAlive(unit)) return;
  const { hp, mp, value, time, coolTime, buffGroup } = battle.data.item(slot.no).i_desc;
  if (battle.now - slot.usedAt < coolTime * 1000 - COOL_TIME_SLACK_MS) return;
  if (!battle.isTutorial && !useUp(character, slot.rNo, store)) return;
  slot.count -= 1;
  slot.usedAt = battle.now;
  battle.send({ type: '9', ...nameOf(unit), itemSlotNo: slotNo, count: slot.count });
  if (hp) changeHp(battle, unit, [{ unit, parts: [{ valueType: 'normalHeal', value: hp }] }]);
  if (mp) changeMp(battle, unit, [{ unit, value: mp }]);
  if (time) addBuff(battle, unit, unit, { type: 'ITEM', no: slot.no, optionKey: BUFFS[buffGroup], time, value });
}

/** What is drunk is gone, whatever becomes of the battle. */
function useUp(character, rNo, store) {
  const own = character.items.find((item) => item.rNo === rNo && isReady(item));
  if (!own) return false;
  own.count -= 1;
  if (own.count === 0) character.items.splice(character.items.indexOf(own), 1);
  store.save();
  return true;
}

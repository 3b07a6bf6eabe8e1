import { isReady } from '../goods/equipment.js';
import { addBuff } from './buffs.js';
import { coolDown, isCool, keyOfSlot } from './coolTimes.js';
import { changeHp } from './health.js';
import { isAlive, nameOf } from './units.js';
import { changeMp } from './vitals.js';

/** What a potion's group raises for a while; the others heal at once. */
const BUFFS = { 3: 'attPer', 10: 'moveSpdUp' };

/** The character's own quick slots. They stay in the battle's list when they are used up. */
export function quickSlots({ items }) {
  return items.filter(isReady).map(({ rNo, slotNo, no, count }) => ({ rNo, slotNo, no, count }));
}

export function useItem(battle, member, slotNo, store) {
  const { unit, character } = member;
  const slot = member.items.find((one) => one.slotNo === slotNo);
  if (!slot || slot.count < 1 || !isAlive(unit)) return;
  const { hp, mp, value, time, buffGroup } = battle.data.item(slot.no).i_desc;
  if (!isCool(battle, unit, keyOfSlot(slotNo))) return;
  if (!battle.isTutorial && !useUp(character, slot.rNo, store)) return;
  slot.count -= 1;
  restAlike(battle, member, buffGroup);
  battle.send({ type: '9', ...nameOf(unit), itemSlotNo: slotNo, count: slot.count });
  if (hp) changeHp(battle, unit, [{ unit, parts: [{ valueType: 'normalHeal', value: hp }] }]);
  if (mp) changeMp(battle, unit, [{ unit, value: mp }]);
  if (time) addBuff(battle, unit, unit, { type: 'ITEM', no: slot.no, optionKey: BUFFS[buffGroup], time, value });
}

/** Potions of one kind rest together, however strong each is. */
function restAlike(battle, { unit, items }, group) {
  for (const { slotNo, no } of items) {
    const { coolTime, buffGroup } = battle.data.item(no).i_desc;
    if (buffGroup === group) coolDown(battle, unit, keyOfSlot(slotNo), coolTime);
  }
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

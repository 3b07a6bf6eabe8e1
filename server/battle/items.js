import { isReady, wornSlot } from '../goods/equipment.js';
import { abilityOf } from '../goods/items.js';
import { addBuff } from './buffs.js';
import { coolDown, isCool, keyOfSlot } from './coolTimes.js';
import { changeHp } from './health.js';
import { isAlive, nameOf } from './units.js';
import { changeMp } from './vitals.js';

const RUNE_SLOT = wornSlot({ i_part: 'RUNE' });
const isRune = ({ slotNo }) => slotNo === RUNE_SLOT;

/** What a character has at hand: its quick slots, which stay in the battle's list when they are used up, and its rune. */
export function quickSlots({ items }) {
  return items.filter((item) => isReady(item) || isRune(item)).map((item) => ({ ...item }));
}

export function useItem(battle, member, slotNo, store) {
  const { unit, character } = member;
  const slot = member.items.find((one) => one.slotNo === slotNo);
  if (!slot || slot.count < 1 || !isAlive(unit)) return;
  if (!isCool(battle, unit, keyOfSlot(slotNo))) return;
  if (!isRune(slot)) {
    if (!battle.isTutorial && !useUp(character, slot.rNo, store)) return;
    slot.count -= 1;
  }
  restAlike(battle, member, slot);
  battle.send({ type: '9', ...nameOf(unit), itemSlotNo: slotNo, count: slot.count });
  help(battle, unit, battle.data.item(slot.no));
}

/** Does what the item's text says. A share is a percentage of the most that the unit can have. */
function help(battle, unit, { i_no: no, i_desc }) {
  const { hp = 0, hpShare = 0, mp = 0, mpShare = 0, optionKey, value, time } = i_desc;
  const shareOf = (most, share) => Math.round((most * share) / 100);
  const health = hp + shareOf(unit.maxHp, hpShare);
  const mana = mp + shareOf(unit.maxMp, mpShare);
  if (health) changeHp(battle, unit, [{ unit, parts: [{ valueType: 'normalHeal', value: health }] }]);
  if (mana) changeMp(battle, unit, [{ unit, value: mana }]);
  const amount = optionKey === 'shield' ? shareOf(unit.maxHp, value) : value;
  if (optionKey) addBuff(battle, unit, unit, { type: 'ITEM', no, optionKey, time, value: amount });
}

/** Potions of one kind rest together, however strong each is. The smithy shortens a rune's rest. */
function restAlike(battle, { unit, items }, used) {
  const kindOf = ({ no }) => battle.data.item(no);
  const groupOf = (item) => kindOf(item).i_desc.buffGroup ?? item;
  for (const item of items.filter((one) => groupOf(one) === groupOf(used))) {
    const seconds = isRune(item) ? abilityOf(item, kindOf(item)).full : kindOf(item).i_desc.coolTime;
    coolDown(battle, unit, keyOfSlot(item.slotNo), seconds);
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

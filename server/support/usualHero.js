import { newCharacter } from '../characterInfo/characters.js';
import { startingItems } from '../characterSelect/startingItems.js';
import { wornSlot } from '../goods/equipment.js';

const HEALTH = 1;
const MANA = 2;
const POTIONS = 10;
/** Until then players wear what they began with. */
const FIRST_SET_LEVEL = 3;
/** It takes some clears until the gear of a level has come together. */
const LATE_LEVELS = 2;

/**
 * A character as players usually have it when they reach a level: in the gear that came together on the way, its points
 * spread over its job's skills, with potions at hand. `gear` "best" is what the level allows, well enchanted.
 */
export function usualHero({ job, level = 1, gear = 'usual' }, data, store) {
  const isBest = gear === 'best';
  const hasSet = isBest || level >= FIRST_SET_LEVEL;
  const items = hasSet ? outfit({ job, level, isBest }, data, store) : firstOutfit(job, data, store);
  const skills = learn(job, level + 1, data);
  const hero = newCharacter({ no: 1, slotNo: 1, name: 'Hero', job, skills, items, isNew: false });
  const talents = data.talents.filter(({ att_skillNo }) => skills[att_skillNo]).reverse();
  return Object.assign(hero, {
    ...{ level, skillPoint: 0 },
    talents: Object.fromEntries(talents.map(({ att_no, att_skillNo }) => [att_skillNo, att_no])),
  });
}

function firstOutfit(job, data, store) {
  const items = startingItems(job, data, store);
  for (const item of items) {
    const kind = data.item(item.no);
    if (kind.i_type === 'EQUIP') item.slotNo = wornSlot(kind);
  }
  return items;
}

function outfit({ job, level, isBest }, data, store) {
  const reached = isBest ? level : level - LATE_LEVELS;
  const kinds = data.items.filter(
    ({ i_type, i_useJob, i_reqLevel }) => i_type === 'EQUIP' && [0, job].includes(i_useJob) && i_reqLevel <= reached,
  );
  const worn = new Map(kinds.sort((a, b) => a.i_reqLevel - b.i_reqLevel).map((kind) => [wornSlot(kind), kind]));
  const enchant = isBest ? 5 : 0;
  const gear = [...worn].map(([slotNo, { i_no: no }]) => ({ rNo: store.nextNo(), no, count: 1, slotNo, enchant }));
  return [...gear, ...[HEALTH, MANA].map((group, i) => potions(group, level, -100 - i, data, store))];
}

function potions(group, level, slotNo, data, store) {
  const kinds = data.items.filter((kind) => kind.i_desc?.buffGroup === group && kind.i_reqLevel <= level);
  const { i_no: no } = kinds.reduce((a, b) => (b.i_reqLevel > a.i_reqLevel ? b : a));
  return { rNo: store.nextNo(), no, count: POTIONS, slotNo };
}

/** Each point goes to the skill that has the fewest, the active ones first. */
function learn(job, points, data) {
  const own = data.skills.filter(({ skill_useJob }) => skill_useJob === job);
  own.sort((a, b) => a.skill_type.localeCompare(b.skill_type));
  const skills = {};
  for (let i = 0; i < points; i++) {
    const { skill_no: no } = own.reduce((a, b) => ((skills[b.skill_no] ?? 0) < (skills[a.skill_no] ?? 0) ? b : a));
    skills[no] = (skills[no] ?? 0) + 1;
  }
  return skills;
}

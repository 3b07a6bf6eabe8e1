import { battleStats } from '../characterInfo/stats.js';

const BERSERKER = 5;
const THIEF = 6;

/** A character ("C", by its slot) or a monster ("M", by its number in this battle). */
function makeUnit(type, no, stats, skills, size = 0) {
  return {
    type,
    no,
    size,
    stats,
    skills, // levels by number
    talents: {}, // by the skill that each one changes
    hp: stats.hp,
    mp: stats.mp,
    maxHp: stats.hp,
    maxMp: stats.mp,
    buffs: new Map(),
    coolTimes: new Map(),
    isFoe: type === 'M', // of the party
    damage: 0, // that it has done
    busyUntil: 0, // for those whom the server plays
    casting: 0, // the skill being cast
    landings: new Map(), // by skill: how many hit reports are still to come
    swings: 0, // normal attacks still to land
    strikes: 1, // of each normal attack
    blows: 0, // for those who strike strong ones: since the last
  };
}

export function characterUnit(slot, character, data) {
  const job = data.job(character.job);
  return {
    ...makeUnit('C', slot, battleStats(character, data), { ...character.skills }),
    talents: character.talents,
    range: job.j_attRange,
    strikes: job.j_no === THIEF ? 2 : 1,
    isFierce: job.j_no === BERSERKER, // every third blow is a strong one
  };
}

/** In an arena, somebody else's character: the owner's client plays it as it plays monsters. */
export const opponentUnit = (slot, character, data) => ({ ...characterUnit(slot, character, data), isFoe: true });

const growth = (level) => level + 2;

/** A hero dungeon's monsters have grown to the level that it asks for, and beyond what others have there. */
const HEROIC = { hp: 1.2, att: 1.6 };

export function monsterUnit(no, record, dungeon) {
  const isHeroic = dungeon.d_difficulty === 'HERO';
  const grown = isHeroic ? growth(dungeon.d_reqLv) / growth(dungeon.d_orgLv) : 1;
  const scale = (value, more = 1) => Math.round(value * grown * (isHeroic ? more : 1));
  const stats = {
    hp: scale(record.hp, HEROIC.hp),
    mp: record.mp,
    att: scale(record.m_att, HEROIC.att * grown ** 0.2), // whoever was weakest has the most to make up for
    criPer: record.m_criPer,
    criDmg: record.m_criDmg,
    pDef: scale(record.m_pDef),
    mDef: scale(record.m_mDef),
    avoid: record.m_avoid,
    recHp: record.m_recHp,
    recMp: record.m_recMp,
    attSpeed: record.m_attSpeed,
    attSpeedFactor: 3,
  };
  const numbers = record.m_pattern.skillList.split('|').filter(Boolean);
  const level = Math.min(5, Math.ceil((record.m_level * grown) / 6));
  const skills = Object.fromEntries(numbers.map((number) => [number, level]));
  return { ...makeUnit('M', no, stats, skills, record.m_size), record };
}

export const isAlive = (unit) => unit.hp > 0;

export const nameOf = (unit) => ({ unitType: unit.type, no: unit.no });

/** The same under the names that lists of units use. */
export const entryOf = (unit) => ({ recUnitType: unit.type, recNo: unit.no });

import { characterForClient, MAX_FATIGUE } from '../characterInfo/characters.js';
import { draw } from '../goods/consume.js';
import { giveOrMail } from '../goods/leftovers.js';
import { earnTogether } from '../guild/earnings.js';
import { climbLadder, giveHonor } from './points.js';

const LEVEL_UP_FATIGUE = 20;
/** What a hot time multiplies, the special materials that it brings, and of how many finds it leaves the best. */
const HOT_FACTOR = 1.5;
const HOT_MATERIALS = [313, 319, 326];
const HOT_FINDS = 3;
/** Of a hundred pieces of equipment, how many are of each grade, by the dungeon's level. */
const FINDS = [
  { from: 1, grades: [[85, 1], [15, 2]] },
  { from: 4, grades: [[50, 1], [50, 2]] },
  { from: 7, grades: [[25, 1], [75, 2]] },
  { from: 9, grades: [[60, 2], [40, 3]] },
  { from: 11, grades: [[40, 2], [60, 3]] },
  { from: 14, grades: [[20, 2], [80, 3]] },
  { from: 19, grades: [[70, 3], [30, 4]] },
  { from: 22, grades: [[60, 3], [40, 4]] },
  { from: 28, grades: [[40, 3], [55, 4], [5, 5]] },
  { from: 30, grades: [[80, 4], [20, 5]] },
];
/** Potions, bread, and what the smithy works with, by the dungeon's level. */
const EXTRAS = [
  { from: 1, items: [51, 53, 57, 1, 42] },
  { from: 10, items: [52, 54, 57, 2, 43] },
  { from: 20, items: [58, 59, 57, 3, 44] },
];

/**
 * What the battle brought each member: given at once, shown by the result screen in its own time.
 * Who left the battle gets nothing. `bonus` is the type of the hot time, if one runs.
 */
export function giveRewards(battle, clearNo, store, bonus) {
  const { outcome, clearTime, eventPoints } = battle;
  const members = battle.members.filter((member) => !member.isEscaped && !member.isAi);
  const result = { clearNo, outcome, clearTime, eventPoints };
  if (battle.kind.isArena) {
    result.ladder = climbLadder(battle);
    result.entries = members.map(unpaid);
  } else {
    result.entries = members.map((member) => rewardMember(battle, member, { clearNo, store, bonus }));
  }
  result.fighters = [...result.entries, ...battle.members.filter(({ isAi }) => isAi).map(unpaid)];
  return result;
}

/** Those whom the server has played are remembered, but get nothing, as does everybody in an arena. */
const unpaid = (member) => ({ member, items: [], before: member.character });

/** An altar gives honor in place of experience and gold. */
function rewardMember(battle, member, { clearNo, store, bonus }) {
  const { data, dungeon, kind, outcome } = battle;
  const before = structuredClone(member.character);
  const isCleared = outcome === 'CLEAR';
  const isDungeon = isCleared && !kind.isAltar;
  const honor = kind.isAltar ? giveHonor(battle, member) : null;
  const { exp, gold, ...shared } = isDungeon
    ? earnTogether(member.character, earnings(dungeon, bonus), battle)
    : { exp: 0, gold: 0 };
  if (isDungeon) member.account.eventPoints = (member.account.eventPoints ?? 0) + battle.eventPoints;
  const items = isCleared ? rollItems(battle, member.character, bonus) : [];
  const gains = earn(member, { exp, gold, dungeonNo: isDungeon && dungeon.d_no }, data);
  const isBagFull = !giveOrMail(member, items, clearNo, { data, store });
  const isOwner = member === battle.owner;
  return { ...shared, honor, member, before, exp, gold, items, isBagFull, isOwner, ...gains };
}

function earnings({ d_reward: { exp, gold } }, bonus) {
  const raise = (value, type) => (bonus === type ? Math.round(value * HOT_FACTOR) : value);
  return { exp: raise(exp, 'EXP'), gold: raise(gold, 'GOLD') };
}

function earn({ character, account }, { exp, gold, dungeonNo }, data) {
  const stats = () => characterForClient(character, account, data);
  const { c_str, c_wis, c_agi, c_vit } = stats();
  const level = character.level;
  character.exp += exp;
  while (character.exp >= (data.characterExpList[character.level] ?? Infinity)) {
    character.level += 1;
    character.skillPoint += 1;
  }
  const isLevelUp = character.level > level;
  const fatigue = isLevelUp ? Math.min(LEVEL_UP_FATIGUE, MAX_FATIGUE - character.fatigue) : 0;
  character.fatigue += fatigue;
  account.gold += gold;
  if (dungeonNo && !character.clearedDungeons.includes(dungeonNo)) character.clearedDungeons.push(dungeonNo);
  const now = stats();
  return {
    isLevelUp,
    fatigue,
    gains: { str: now.c_str - c_str, wis: now.c_wis - c_wis, agi: now.c_agi - c_agi, vit: now.c_vit - c_vit },
  };
}

/** One piece of equipment for the character's job and about its level, and some supplies. */
function rollItems({ data, dungeon, random }, character, bonus) {
  const level = dungeon.d_difficulty === 'HERO' ? dungeon.d_reqLv : dungeon.d_orgLv;
  const rowOf = (table) => table.findLast(({ from }) => from <= level);
  const pick = (list) => list[Math.floor(random() * list.length)];
  const finds = Array.from({ length: bonus === 'ITEM' ? HOT_FINDS : 1 }, () => draw(rowOf(FINDS).grades, random)[0]);
  const best = Math.max(...finds);
  const gear = pick(data.gearFor(character.job).filter(({ i_grade }) => i_grade === best));
  const { items } = rowOf(EXTRAS);
  const extras = items.filter(() => random() < 0.5).map((no) => ({ no, count: 1 + Math.floor(random() * 3) }));
  if (bonus === 'MATERIAL') extras.push({ no: pick(HOT_MATERIALS), count: 1 });
  return [{ no: gear.i_no, count: 1 }, ...extras];
}

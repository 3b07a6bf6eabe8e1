import { characterForClient, MAX_FATIGUE } from '../characters.js';
import { forClient } from '../gameData.js';

const LEVEL_UP_FATIGUE = 20;
const EXTRAS = [1, 3, 8]; // potions and bread

/**
 * What the battle brought each member: given at once, shown by the result screen in its own time.
 * Who left the battle gets nothing.
 */
export function giveRewards(battle, clearNo, store) {
  const { outcome, dungeon, clearTime } = battle;
  const members = battle.members.filter((member) => !member.isEscaped);
  const entries = members.map((member) => {
    const before = characterForClient(member.character, member.account, battle.data);
    const isCleared = outcome === 'CLEAR';
    const { exp, gold } = isCleared ? dungeon.d_reward : { exp: 0, gold: 0 };
    const items = isCleared ? rollItems(battle, member.character) : [];
    const gains = earn(member, { exp, gold, items, dungeonNo: isCleared && dungeon.d_no }, battle.data, store);
    return { member, before, exp, gold, items, isOwner: member === battle.owner, ...gains };
  });
  store.save();
  return { clearNo, outcome, clearTime, eventPoints: battle.eventPoints, entries };
}

function earn({ character, account }, { exp, gold, items, dungeonNo }, data, store) {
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
  character.items = [...(character.items ?? []), ...items.map(({ no, count }) => ({ rNo: store.nextNo(), no, count }))];
  const now = stats();
  return {
    isLevelUp,
    fatigue,
    gains: { str: now.c_str - c_str, wis: now.c_wis - c_wis, agi: now.c_agi - c_agi, vit: now.c_vit - c_vit },
  };
}

/** One piece of equipment for the character's job and about its level, and some supplies. */
function rollItems({ data, dungeon, random }, character) {
  const level = dungeon.d_difficulty === 'HERO' ? dungeon.d_reqLv : dungeon.d_orgLv;
  const fits = (item) =>
    item.i_type === 'EQUIP' && [0, character.job].includes(item.i_useJob) && item.i_reqLevel <= level + 2;
  const newest = data.items
    .filter(fits)
    .sort((a, b) => b.i_reqLevel - a.i_reqLevel)
    .slice(0, 6);
  const draw = (list) => list[Math.floor(random() * list.length)];
  const extras = EXTRAS.filter(() => random() < 0.6).map((no) => ({ no, count: 1 + Math.floor(random() * 2) }));
  return [{ no: draw(newest)?.i_no ?? EXTRAS[0], count: 1 }, ...extras];
}

export const itemForClient = ({ no, count }, data, i) => ({
  ...forClient(data.items.find((item) => item.i_no === no)),
  i_cnt: count,
  i_slotNo: i,
  isPrimary: i === 0 ? 1 : 0,
});

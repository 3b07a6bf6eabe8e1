import { addToStake } from '../battle/stakes.js';
import { Goods } from '../goods/Goods.js';
import { addTexts, Refusal } from '../refusal.js';
import { spendTicket, ticketsOf } from './tickets.js';

addTexts({
  dungeonClosed: { kr: '들어갈 수 없는 던전이에요.', en: 'This dungeon is closed.' },
  chapterClosed: { kr: '아직 열리지 않은 챕터예요.', en: 'You have not opened this chapter yet.' },
  heroClosed: {
    kr: '영웅 던전은 30레벨부터, 모든 던전을 클리어한 뒤에 열려요.',
    en: 'Heroic dungeons open at level 30, once you have cleared all others.',
  },
  noFatigue: { kr: '피로도가 부족해요.', en: 'Not enough stamina.' },
  noAltarMaterial: { kr: '제단에 바칠 별 조각이 없어요.', en: 'You have no star shards for the altar.' },
  noTicket: { kr: '투기장 입장권이 부족해요.', en: 'Not enough arena tickets.' },
});

const HERO_LEVEL = 30;
const ARENA_LEVEL = 30;
const ALTAR_CHAPTER = 4;
/** Star shards lie on the altar. */
const ALTAR_MATERIAL = 5;

const dungeonsOf = (chapter, data) =>
  data.dungeons.filter((one) => one.d_difficulty === 'NORMAL' && one.d_isEnable && one.d_chapter === chapter);

const hasCleared = ({ clearedDungeons }, dungeons) => dungeons.every(({ d_no }) => clearedDungeons.includes(d_no));

const isChapterOpen = (character, chapter, data) => hasCleared(character, dungeonsOf(chapter - 1, data));

/** Refuses a character that may not enter a dungeon, or is too tired for it. */
function checkDungeon({ character }, { dungeon, data }) {
  if (!dungeon?.d_isEnable) throw new Refusal('dungeonClosed');
  if (dungeon.d_difficulty === 'HERO') {
    const all = data.dungeons.filter((one) => one.d_difficulty === 'NORMAL' && one.d_isEnable);
    if (character.level < HERO_LEVEL || !hasCleared(character, all)) throw new Refusal('heroClosed');
  } else if (!isChapterOpen(character, dungeon.d_chapter, data)) {
    throw new Refusal('chapterClosed');
  }
  if (character.fatigue < dungeon.d_reqFatigue) throw new Refusal('noFatigue');
}

export const altarMaterials = ({ character }) =>
  character.items.reduce((sum, { no, slotNo, count }) => sum + (no === ALTAR_MATERIAL && slotNo > 0 ? count : 0), 0);

function checkAltar(person, { data }) {
  if (altarMaterials(person) < 1) throw new Refusal('noAltarMaterial');
  if (!isChapterOpen(person.character, ALTAR_CHAPTER, data)) throw new Refusal('chapterClosed');
}

function checkArena({ character }, { clock }) {
  if (character.level < ARENA_LEVEL) throw new Refusal('lowLevel');
  if (ticketsOf(character, clock()) < 1) throw new Refusal('noTicket');
}

/**
 * What sets the rooms apart, by the type of their channel. Those with a `chapter` lead somewhere in it. `check` refuses
 * who may not fight there, `pay` takes what that costs beside the dungeon's stamina.
 */
export const KINDS = {
  normal: { places: 5, check: checkDungeon },
  challenge: { places: 5, check: checkDungeon, isChallenge: true },
  honor: {
    places: 5,
    check: checkAltar,
    pay(member, { data, store }) {
      new Goods(member, { data, store }).spend(ALTAR_MATERIAL, 1);
      addToStake(member.character, { itemNo: ALTAR_MATERIAL });
    },
    chapter: ALTAR_CHAPTER,
    isAltar: true,
  },
  arena: {
    places: 3,
    check: checkArena,
    pay({ character }, { clock }) {
      spendTicket(character, clock());
      addToStake(character, { isTicket: true });
    },
    chapter: 1, // every device has its maps
    isArena: true,
  },
};

/** Where a battle leads that players don't choose the place of. */
export function drawDungeon({ chapter }, data, random) {
  const dungeons = dungeonsOf(chapter, data);
  return dungeons[Math.floor(random() * dungeons.length)].d_no;
}

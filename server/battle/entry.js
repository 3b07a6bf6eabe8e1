import { characterForClient } from '../characterInfo/characters.js';
import { forClient, numberList } from '../gameData.js';
import { itemRecord } from '../goods/items.js';
import { membershipRecord } from '../guild/records.js';
import { buffRecord } from './buffs.js';
import { coolTimeRecords } from './coolTimes.js';
import { revivalPrice } from './revival.js';
import { tileRecord } from './tiles.js';
import { isAlive } from './units.js';

export const DETAIL_PARTS = 3;

/** The state of a member's battle, as the screens that show the party refresh it. Places stay with the clients. */
function memberState(battle, member) {
  const { unit } = member;
  return {
    hp: unit.hp,
    mp: unit.mp,
    maxHp: unit.maxHp,
    maxMp: unit.maxMp,
    owner: member === battle.owner ? 1 : 0,
    onOff: member.player || member.isAi ? 1 : 0,
    isEscape: member.isEscaped ? 1 : 0,
    revivalCount: member.revivalCount,
    diamond: member.isAi ? 0 : member.account.diamond,
  };
}

const kindFlags = ({ kind }) => ({
  isAltar: kind.isAltar ? 1 : 0,
  isArena: kind.isArena ? 1 : 0,
  isChallenge: kind.isChallenge ? 1 : 0,
});

function guildOf({ character }, data) {
  const { g_no, g_name, g_emblem } = membershipRecord(character, data);
  return { g_no, g_name, g_emblem };
}

/** The party and its foes, in the language of whoever reads it. */
export function roomInfo(battle, data, isReentry = false) {
  const stateOf = ({ isLoaded, isAi }) => (isReentry ? 'INBATTLE' : isLoaded || isAi ? 'DATALOADED' : 'READY');
  return {
    d_no: battle.dungeon.d_no,
    ...kindFlags(battle),
    userList: [...battle.members, ...battle.opponents].map((member) => ({
      ...memberState(battle, member),
      userNo: member.account.no,
      cNo: member.character.no,
      cName: data.nameOf(member.character),
      cLv: member.character.level,
      jNo: member.character.job,
      c_jobSkin: member.character.skin ?? member.character.job,
      slotNo: member.slot,
      isAI: member.isAi ? 1 : 0,
      state: stateOf(member),
      roomNo: battle.no,
      ...guildOf(member, data),
    })),
  };
}

const buffsOf = (battle, unit) => [...unit.buffs.values()].map((buff) => buffRecord(battle, buff));

/** The skills that talents have changed, by their number: clients know all others from the game data. */
function changedSkills({ skills, talents }, data) {
  const changed = Object.keys(talents).filter((no) => skills[no]);
  return Object.fromEntries(changed.map((no) => [no, data.skillAt(Number(no), skills[no], talents[no])]));
}

export function characterDetail(battle, member, data) {
  const { unit, character, account } = member;
  return {
    ...characterForClient(character, account, data),
    ...memberState(battle, member),
    ...(member.isAi && { isAI: 1 }),
    slotNo: member.slot,
    x: unit.x,
    y: unit.y,
    buffInfo: buffsOf(battle, unit),
    skillList: changedSkills(unit, data),
    ...(unit.isFierce && { skillAddEffect: [{ key: 'skillAddEffect', optionKey: 'triAtk' }] }),
    itemList: member.items.map((item) => itemRecord(item, character.no, data)),
    coolTimeInfo: coolTimeRecords(battle, unit),
  };
}

/** An opponent has the keys of a character and those by which the owner's client plays it as a monster. */
function opponentDetail(battle, { account, character, unit }, data) {
  const skills = data.skills.filter(({ skill_no: no, skill_type: type }) => type === 'ACTIVE' && unit.skills[no]);
  const numbers = skills.map(({ skill_no: no }) => no);
  const pattern = skills.map(({ skill_no: skillNo }, i) => ({
    ...{ condition: 'normalLoop', repeatTime: 7 + 4 * i },
    detail: [{ type: 'useSkill', skillNo }],
  }));
  const { no, hp, mp, maxHp, maxMp, x, y, start } = unit;
  return {
    ...characterForClient(character, account, data),
    ...{ isAI: 1, slotNo: no, hp, mp, maxHp, maxMp, x, y, startX: start.x, startY: start.y },
    ...{ m_size: 0, m_scale: 1, m_sight: 1000, m_roam: 4, m_attRange: unit.range, m_impactFrame: 5 },
    ...{ m_patternFactorN: 1, m_patternFactorH: 1 },
    m_pattern: JSON.stringify({ skillList: numberList(numbers), pattern }),
    buffInfo: buffsOf(battle, unit),
  };
}

export function monsterDetail(battle, unit, data) {
  const { record, stats, no, hp, mp, maxHp, maxMp, x, y, start } = unit;
  return {
    ...forClient(data.monster(record.m_no)),
    m_no: no,
    m_imgNo: record.m_imgNo ?? record.m_no,
    m_att: stats.att,
    m_pDef: stats.pDef,
    m_mDef: stats.mDef,
    ...{ hp, mp, maxHp, maxMp, x, y, startX: start.x, startY: start.y },
    ...(unit.isSummon && { isSummon: 1 }),
    buffInfo: buffsOf(battle, unit),
  };
}

/** Everything a client needs to show the battle as it is now, in its own language. */
function details(battle, data) {
  const { dungeon, ground, members, monsters } = battle;
  const dead = [...monsters.values()].filter((unit) => !isAlive(unit)).map((unit) => unit.no);
  const { d_name } = data.dungeon(dungeon.d_no);
  const byNumber = (list, number, make) => Object.fromEntries(list.map((one) => [number(one), make(one)]));
  return [
    {
      isTutorial: battle.isTutorial ? 1 : 0,
      ...kindFlags(battle),
      roomNo: battle.no,
      currentTime: battle.now,
      clearTime: battle.clearTime,
      d_no: dungeon.d_no,
      d_name,
      difficulty: dungeon.d_difficulty,
      config: { needRevivalPrice: revivalPrice(members[0]) },
      mapData: {
        blockArea: ground.blockArea(),
        characterIndex: [0, 1, 2, 3, 4].map((slot) => battle.startCell(slot)).map(({ x, y }) => `${x}:${y}`),
      },
    },
    {
      userData: {
        ...byNumber(
          members,
          (member) => member.slot,
          (member) => characterDetail(battle, member, data),
        ),
        ...byNumber(
          battle.opponents,
          (opponent) => opponent.slot,
          (opponent) => opponentDetail(battle, opponent, data),
        ),
      },
    },
    {
      monsterData: byNumber(
        [...monsters.values()].filter((unit) => unit.type === 'M'),
        (unit) => unit.no,
        (unit) => monsterDetail(battle, unit, data),
      ),
      tileObjectInfo: [...battle.tiles.values()].map((tile) => tileRecord(battle, tile)),
      d_monsterDieList: dead,
      d_summonDieList: [],
    },
  ];
}

/** Sends the detail in its parts. */
export function sendDetails(battle, member, sKey) {
  for (const part of details(battle, member.player.data))
    member.player.send({ mKey: 'battle', sKey, result: 1, ...part });
  member.hasDetail = true;
  member.isRunning = false;
}

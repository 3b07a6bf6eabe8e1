import { membershipRecord } from '../guild/records.js';
import { skillLevels, talentNumbers } from './skills.js';
import { sheetStats } from './stats.js';

const SLOTS_A_PAGE = 3;
const MAX_SLOTS = 9;
const SLOT_PRICE = 50;
export const MAX_FATIGUE = 100;
export const BAG_SLOTS = 20;

/** A new character as the state file keeps it; everything else is worked out from this. */
export function newCharacter({ no, slotNo, name, job, skills, items = [], isNew }) {
  return {
    no,
    slotNo,
    name,
    job,
    level: 1,
    exp: 0,
    fatigue: MAX_FATIGUE,
    skillPoint: 1,
    skills,
    items,
    bagSlots: BAG_SLOTS,
    talents: {},
    clearedDungeons: [],
    isNew, // has the tutorial battle before it
  };
}

/** "d_1" and so on: whether the character has cleared the dungeon. */
export function clearFlags({ clearedDungeons }, data) {
  const counted = data.dungeons.filter((dungeon) => dungeon.d_difficulty === 'NORMAL' && dungeon.d_isEnable);
  return Object.fromEntries(counted.map(({ d_no }) => [`d_${d_no}`, clearedDungeons.includes(d_no) ? 1 : 0]));
}

export function characterForClient(character, account, data) {
  const job = data.job(character.job);
  return {
    c_no: character.no,
    userNo: account.no,
    j_no: job.j_no,
    c_jobSkin: character.skin ?? job.j_no,
    c_name: data.nameOf(character),
    c_level: character.level,
    c_exp: character.exp,
    slotNo: character.slotNo,
    c_fatigue: character.fatigue,
    c_arenaTicket: character.arenaTickets?.count ?? 5,
    ...sheetStats(character, data),
    c_badge: character.badge ?? 0,
    ...membershipRecord(character, data),
    c_skillPoint: character.skillPoint,
    c_actSkill: skillLevels(character, 'ACTIVE', data),
    c_pasSkill: skillLevels(character, 'PASSIVE', data),
    c_attribute: talentNumbers(character, data),
    c_honorPoint: character.honorPoint ?? 0,
    ...clearFlags(character, data),
  };
}

/** Slots are numbered from 1 across pages of three; a page more is shown than is full, so that a slot can be bought. */
export const slots = {
  onPage: (account, page) => Math.min(Math.max(account.slots - page * SLOTS_A_PAGE, 0), SLOTS_A_PAGE),
  pageOf: (slotNo) => Math.floor((slotNo - 1) / SLOTS_A_PAGE),
  pages: (account) => Math.ceil(Math.min(account.slots + 1, MAX_SLOTS) / SLOTS_A_PAGE),
  nextPrice: (account) => SLOT_PRICE * (account.slots - SLOTS_A_PAGE + 1),
  canGrow: (account) => account.slots < MAX_SLOTS,
};

import { everybody } from '../accounts.js';
import { dateText } from '../calendar.js';

/** What members may do, in the numbers that clients know: officers decide on requests, the master on everything. */
export const RANK = { member: 0, officer: 1, master: 2 };
const KEPT_EVENTS = 200;

/** All guilds. Who belongs to one stands with the characters: `character.guild`, under the names that clients read. */
export const guildsIn = (store) => (store.data.guilds ??= []);

/** A new guild as the state file keeps it. */
export function newGuild(fields) {
  return { exp: 0, notice: '', intro: '', minTaxRate: 0, parts: [], requests: [], history: [], ...fields };
}

export function enroll(character, guild, rank, now) {
  character.guild = {
    ...{ g_no: guild.no, g_name: guild.name, g_emblem: guild.emblem },
    ...{ g_permission: rank, g_msg: '', g_taxRate: guild.minTaxRate, g_regDate: dateText(now) },
  };
}

export const openRequests = ({ requests }) => requests.filter(({ isRejected }) => !isRejected);

export const findGuild = (no, store) => (no ? guildsIn(store).find((guild) => guild.no === no) : undefined);

/** Everybody in it, with their accounts: those who lead first, then by level. */
export function membersOf({ no }, store) {
  return everybody(store)
    .filter(({ character }) => character.guild?.g_no === no)
    .sort((a, b) => rankOf(b) - rankOf(a) || b.character.level - a.character.level);
}

export const rankOf = ({ character }) => character.guild?.g_permission ?? RANK.member;

export const levelOf = ({ exp }, data) => Math.max(1, data.lists.guildExpList.filter((need) => exp >= need).length);

export const maxPeople = (guild, data) => 10 + 2 * levelOf(guild, data);

const wordsOf = (guild, data) => ({
  g_name: data.nameOf(guild),
  g_notice: data.translate(guild.notice),
  g_intro: data.translate(guild.intro),
});

/** A guild as clients read it. */
export function guildRecord(guild, data) {
  return {
    g_no: guild.no,
    ...wordsOf(guild, data),
    g_emblem: guild.emblem,
    g_level: levelOf(guild, data),
    g_exp: guild.exp,
    g_minTaxRate: guild.minTaxRate,
    g_peopleCnt: membersOf(guild, data.store).length,
    g_maxPeopleCnt: maxPeople(guild, data),
    reg_date: dateText(guild.founded),
  };
}

/** What a character's record says of its guild. */
export function membershipRecord({ guild: membership }, data) {
  const guild = findGuild(membership?.g_no, data.store);
  if (!guild) return { g_no: 0, ...membership };
  return { ...membership, ...wordsOf(guild, data), g_level: levelOf(guild, data), g_exp: guild.exp };
}

const skillsOf = ({ guild: membership }, data) => {
  const guild = findGuild(membership?.g_no, data.store);
  return guild ? data.guildSkills.filter(({ gs_level: level }) => levelOf(guild, data) >= level) : [];
};

/** What the guild's skills add to a character's numbers: a list of [option number, value]. */
export const guildGains = (character, data) => skillsOf(character, data).flatMap(({ gains = [] }) => gains);

/** By how many percent they raise what battles bring: "exp" or "gold". */
export const guildBonus = (character, kind, data) =>
  skillsOf(character, data).reduce((sum, { bonus }) => sum + (bonus?.[kind] ?? 0), 0);

// --- Dates and history ---

const SPANS = [
  { ms: 24 * 60 * 60 * 1000, kr: (n) => `${n}일 전`, en: (n) => `${n}d ago` },
  { ms: 60 * 60 * 1000, kr: (n) => `${n}시간 전`, en: (n) => `${n}h ago` },
  { ms: 60 * 1000, kr: (n) => `${n}분 전`, en: (n) => `${n}m ago` },
  { ms: 0, kr: () => '방금', en: () => 'just now' },
];

export function timeAgo(ms, now, language) {
  const passed = Math.max(0, now - ms);
  const span = SPANS.find((one) => passed >= one.ms);
  return span[language](Math.floor(passed / span.ms));
}

const EVENTS = {
  founded: { kr: (who) => `${who}님이 길드를 세웠어요.`, en: (who) => `${who} founded the guild.` },
  joined: { kr: (who) => `${who}님이 가입했어요.`, en: (who) => `${who} joined.` },
  left: { kr: (who) => `${who}님이 탈퇴했어요.`, en: (who) => `${who} left.` },
  exiled: { kr: (who) => `${who}님이 추방되었어요.`, en: (who) => `${who} was expelled.` },
  officer: { kr: (who) => `${who}님이 부길드장이 되었어요.`, en: (who) => `${who} became an officer.` },
  member: { kr: (who) => `${who}님이 부길드장에서 물러났어요.`, en: (who) => `${who} is no longer an officer.` },
  master: { kr: (who) => `${who}님이 길드장이 되었어요.`, en: (who) => `${who} became the guild master.` },
  level: { kr: (level) => `길드가 레벨 ${level}에 올랐어요.`, en: (level) => `The guild reached level ${level}.` },
  emblem: { kr: (who) => `${who}님이 문장을 바꾸었어요.`, en: (who) => `${who} changed the emblem.` },
  part: { kr: (who) => `${who}님이 새 문장 조각을 기부했어요.`, en: (who) => `${who} donated an emblem part.` },
  contest: {
    kr: (place) => `주말 길드 대항전에서 ${place}위를 했어요!`,
    en: (place) => `The guild took place ${place} in the weekend contest!`,
  },
};

export const eventText = (what, about, data) => EVENTS[what][data.language](data.translate(about));

/** `what` is a name of EVENTS, `about` whom or what it tells of. */
export function note(guild, what, about, at) {
  guild.history.unshift({ at, what, about });
  guild.history.length = Math.min(guild.history.length, KEPT_EVENTS);
}

export function historyRecords({ history }, [first, last], now, data) {
  return history.slice(first, last).map(({ at, what, about }) => ({
    content: eventText(what, about, data),
    reg_date: dateText(at),
    timeline: timeAgo(at, now, data.language),
  }));
}

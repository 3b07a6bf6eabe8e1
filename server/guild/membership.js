import { everybody } from '../accounts.js';
import { tell } from '../notify.js';
import { addTexts, Refusal, textFor } from '../refusal.js';
import { badgeInfo } from '../village/counters.js';
import { announce, playerOf, tellCharacter, tellGuild } from './people.js';
import {
  enroll,
  findGuild,
  guildRecord,
  guildsIn,
  maxPeople,
  membersOf,
  openRequests,
  RANK,
  rankOf,
} from './records.js';

addTexts({
  noGuild: { kr: '길드에 가입되어 있지 않아요.', en: 'You are not in a guild.' },
  hasGuild: { kr: '이미 길드에 가입되어 있어요.', en: 'You are already in a guild.' },
  guildFull: { kr: '길드 인원이 가득 찼어요.', en: 'The guild is full.' },
  guildLevel: { kr: '이 길드에 들어가기에는 레벨이 부족해요.', en: 'Your level is too low for this guild.' },
  noGuildRight: { kr: '권한이 없어요.', en: 'You may not do this.' },
  notInGuild: { kr: '길드원이 아니에요.', en: 'This player is not in your guild.' },
  hasAsked: { kr: '이미 가입을 신청한 길드예요.', en: 'You have already asked to join this guild.' },
  noRequest: { kr: '이미 처리되었거나 취소된 신청이에요.', en: 'This request has been answered or withdrawn.' },
  otherGuild: { kr: '다른 길드에 가입한 캐릭터예요.', en: 'This player has joined another guild.' },
  guildDissolved: { kr: '길드가 해산되었어요.', en: 'The guild has been dissolved.' },
  guildExiled: { kr: '길드에서 추방되었어요.', en: 'You have been expelled from the guild.' },
  guildJoined: { kr: '길드 가입이 승인되었어요!', en: 'You have been accepted into the guild!' },
  guildRejected: { kr: '길드 가입 신청이 거절되었어요.', en: 'Your request to join a guild was declined.' },
  guildRank0: { kr: '부길드장에서 물러났어요.', en: 'You are no longer a guild officer.' },
  guildRank1: { kr: '부길드장이 되었어요!', en: 'You are now a guild officer!' },
  guildRank2: { kr: '길드장이 되었어요!', en: 'You are now the guild master!' },
});

/** Who belongs to which guild, and what they may do there. Everybody whom a change concerns hears of it at once. */

/** The guild of a character whose rank there is high enough. */
export function guildFor(character, neededRank, { store }) {
  const guild = findGuild(character.guild?.g_no, store);
  if (!guild) throw new Refusal('noGuild');
  if (rankOf({ character }) < neededRank) throw new Refusal('noGuildRight');
  return guild;
}

/** Another member, by the number of the character. */
export function findMember(guild, no, { store }) {
  const member = membersOf(guild, store).find(({ character }) => character.no === no);
  if (!member) throw new Refusal('notInGuild');
  return member;
}

export function leave(character, what, game) {
  const guild = findGuild(character.guild.g_no, game.store);
  tellGuild(character, game, 'remove');
  delete character.guild;
  if (guild) announce(guild, what, character.name, game);
}

/** Tells everybody in it, and ends it with all requests. */
export function dissolve(guild, game, { except } = {}) {
  for (const { character } of membersOf(guild, game.store)) {
    delete character.guild;
    if (character !== except) tellExiled(character, 'guildDissolved', game);
  }
  guildsIn(game.store).splice(guildsIn(game.store).indexOf(guild), 1);
}

/** A character that is deleted leaves its guild; who has led it hands it on. */
export function abandon(character, game) {
  const guild = findGuild(character.guild?.g_no, game.store);
  for (const one of guildsIn(game.store)) one.requests = one.requests.filter(({ cNo }) => cNo !== character.no);
  if (!guild) return;
  const isMaster = rankOf({ character }) === RANK.master;
  leave(character, 'left', game);
  const [next] = membersOf(guild, game.store);
  if (!next) dissolve(guild, game);
  else if (isMaster) setRank(next.character, RANK.master, game);
}

export function exile({ character }, game) {
  leave(character, 'exiled', game);
  tellExiled(character, 'guildExiled', game);
}

function tellExiled(character, textName, game) {
  tellCharacter(character, game, ({ language }) => ({
    sKey: 'exileGuildMyCharacter',
    msg: textFor(textName, language),
  }));
}

const RANK_NAMES = ['member', 'officer', 'master'];

export function setRank(character, rank, game) {
  const guild = findGuild(character.guild.g_no, game.store);
  character.guild.g_permission = rank;
  announce(guild, RANK_NAMES[rank], character.name, game);
  tellGuild(character, game);
  tellCharacter(character, game, ({ language }) => ({
    sKey: 'changedGuildPermission',
    msg: textFor(`guildRank${rank}`, language),
  }));
  tellRequests(guild, game);
}

// --- Requests to join ---

export function requestToJoin(character, guild, game) {
  if (character.guild) throw new Refusal('hasGuild');
  if (guild.requests.some(({ cNo, isRejected }) => cNo === character.no && !isRejected)) throw new Refusal('hasAsked');
  if (character.level < (guild.minLevel ?? 1)) throw new Refusal('guildLevel');
  if (membersOf(guild, game.store).length >= maxPeople(guild, game.data)) throw new Refusal('guildFull');
  guild.requests = guild.requests.filter(({ cNo }) => cNo !== character.no);
  guild.requests.push({ cNo: character.no, at: game.clock() });
  tellRequests(guild, game);
}

/** The applicant thinks better of it, or clears away a refused request. */
export function withdraw(character, guild, game) {
  if (!guild.requests.some(({ cNo }) => cNo === character.no)) throw new Refusal('noRequest');
  guild.requests = guild.requests.filter(({ cNo }) => cNo !== character.no);
  tellRequests(guild, game);
}

/** The account and the character of an open request. */
export function findApplicant(guild, no, { store }) {
  const isOpen = openRequests(guild).some(({ cNo }) => cNo === no);
  const applicant = isOpen && everybody(store).find(({ character }) => character.no === no);
  if (!applicant) throw new Refusal('noRequest');
  return applicant;
}

export function accept(guild, { character }, game) {
  const { data, store, clock } = game;
  if (character.guild) throw new Refusal('otherGuild');
  if (membersOf(guild, store).length >= maxPeople(guild, data)) throw new Refusal('guildFull');
  for (const one of guildsIn(store)) one.requests = one.requests.filter(({ cNo }) => cNo !== character.no);
  enroll(character, guild, RANK.member, clock());
  announce(guild, 'joined', character.name, game);
  tellGuild(character, game, 'add');
  tellCharacter(character, game, (player) => ({
    sKey: 'acceptGuildCharacter',
    guildInfo: guildRecord(guild, player.data),
    msg: textFor('guildJoined', player.language),
  }));
  tellRequests(guild, game);
}

export function reject(guild, { character }, game) {
  guild.requests.find(({ cNo }) => cNo === character.no).isRejected = true;
  tellCharacter(character, game, ({ language }) => ({
    sKey: 'rejectGuildCharacter',
    msg: textFor('guildRejected', language),
  }));
  tellRequests(guild, game);
}

/** Those who decide see how many wait. */
function tellRequests(guild, game) {
  for (const { account, character } of membersOf(guild, game.store)) {
    const player = playerOf(character, game);
    if (!player) continue;
    const badges = badgeInfo({ account, character }, 'guild', player.game);
    tell(player, { mKey: 'village', sKey: 'getBadgeInfo', result: 1, ...badges }, game);
  }
}

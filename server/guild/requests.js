import { DAY_MS, dateText } from '../calendar.js';
import { characterForClient } from '../characterInfo/characters.js';
import { checkName } from '../names.js';
import { addTexts, Refusal, textFor } from '../refusal.js';
import { contestInfo, pointsOf } from './contest.js';
import { emblemItems, readEmblem } from './emblems.js';
import {
  accept,
  dissolve,
  exile,
  findApplicant,
  findMember,
  guildFor,
  leave,
  reject,
  requestToJoin,
  setRank,
  withdraw,
} from './membership.js';
import { announce, guildPeople, tellCharacter, tellGuild } from './people.js';
import {
  enroll,
  findGuild,
  guildRecord,
  guildsIn,
  historyRecords,
  maxPeople,
  membersOf,
  newGuild,
  note,
  openRequests,
  RANK,
  rankOf,
} from './records.js';

addTexts({
  guildGone: { kr: '존재하지 않는 길드예요.', en: 'There is no such guild.' },
  masterStays: {
    kr: '길드장은 탈퇴할 수 없어요. 먼저 길드장을 넘겨 주세요.',
    en: 'The master cannot leave. Hand the guild over first.',
  },
  lowTaxRate: { kr: '길드의 최소 세율보다 낮아요.', en: "This is below the guild's minimum tax rate." },
  isRecruiting: { kr: '이미 모집 공고가 올라가 있어요.', en: 'Your notice is already posted.' },
  partOwned: { kr: '길드가 이미 가진 문장 조각이에요.', en: 'The guild already owns this emblem part.' },
  guildSaved: { kr: '저장했어요.', en: 'Saved.' },
  guildFounded: { kr: '길드를 세웠어요!', en: 'Your guild has been founded!' },
  guildLeft: { kr: '길드에서 탈퇴했어요.', en: 'You have left the guild.' },
  noticeChanged: { kr: '새로운 길드 공지가 있어요.', en: 'Your guild has a new notice.' },
  recruiting: { kr: '모집 공고를 올렸어요.', en: 'Your recruiting notice is posted.' },
  memberExiled: { kr: '길드에서 추방했어요.', en: 'The member has been expelled.' },
  requestSent: { kr: '가입을 신청했어요.', en: 'Your request has been sent.' },
  requestDeleted: { kr: '신청을 삭제했어요.', en: 'The request has been removed.' },
  requestAccepted: { kr: '가입을 승인했어요.', en: 'The player is now in your guild.' },
  requestRejected: { kr: '가입을 거절했어요.', en: 'The request was declined.' },
});

const MAX_TEXT = 30;
const HISTORY_PAGE = 20;
const SHOWN_GUILDS = 50;
/** How long a notice stands, and how many wanderers it brings. */
const NOTICES = { free: { days: 1, awaited: 1 }, cash: { days: 3, awaited: 3 } };

const said = (name, { language }) => ({ msg: textFor(name, language) });

function readText(text) {
  if (typeof text !== 'string' || [...text].length > MAX_TEXT) throw new Refusal('badRequest');
  return text.replace(/[\r\n]/g, '');
}

function readRate(rate, minimum) {
  if (typeof rate !== 'number' || !(rate >= 0 && rate <= 100)) throw new Refusal('badRequest');
  const whole = Math.round(rate * 10) / 10;
  if (whole < minimum) throw new Refusal('lowTaxRate');
  return whole;
}

function guildAt(no, { store }) {
  const guild = findGuild(no, store);
  if (!guild) throw new Refusal('guildGone');
  return guild;
}

const isRecruiting = ({ isInvented, recruits }, now) => isInvented || now < (recruits?.until ?? 0);

/** What the guild's own members change hangs over its building on everybody's map. */
function tellNotice(guild, author, game) {
  for (const { character } of membersOf(guild, game.store)) {
    if (character === author) continue;
    tellCharacter(character, game, ({ language }) => ({
      ...{ sKey: 'changedGuildNotice', guildNotice: guild.notice },
      ...said('noticeChanged', { language }),
    }));
  }
}

/** Requests about the player's own guild. What "guildNo" says does not matter: the server knows whose it is. */
const ownGuild = {
  getGuildInfo({ character, data }, params, game) {
    const guild = guildFor(character, RANK.member, game);
    const people = membersOf(guild, game.store).map((member) => ({
      ...{ c_no: member.character.no, c_name: data.nameOf(member.character), g_permission: rankOf(member) },
    }));
    return { guild: { ...guildRecord(guild, data), g_peopleList: people } };
  },

  getGuildPeople({ character, data }, { isIncludeMyself }, game) {
    const guild = guildFor(character, RANK.member, game);
    const people = guildPeople(guild.no, game).filter(({ c_no }) => isIncludeMyself || c_no !== character.no);
    return { guildPeople: people, maxPeopleCnt: maxPeople(guild, data) };
  },

  getGuildPeopleForVillageMap: ({ character }, params, game) => ({
    guildPeople: guildPeople(character.guild?.g_no, game),
  }),

  getGuildMessage({ character, data }, params, game) {
    const guild = guildFor(character, RANK.member, game);
    const { g_permission, g_msg, g_taxRate } = character.guild;
    return { ...guildRecord(guild, data), g_permission, g_msg, g_taxRate: Math.max(g_taxRate, guild.minTaxRate) };
  },

  getGuildHistory({ character, data }, { limit }, game) {
    const guild = guildFor(character, RANK.member, game);
    if (!Number.isInteger(limit) || limit < HISTORY_PAGE) throw new Refusal('badRequest');
    const page = [limit - HISTORY_PAGE, limit];
    return { guildHistoryList: historyRecords(guild, page, game.clock(), data) };
  },

  getGuildEventRankList({ character }, params, game) {
    const guild = guildFor(character, RANK.member, game);
    const points = new Map(
      membersOf(guild, game.store).map((one) => [one.character.no, pointsOf(one.character, game)]),
    );
    const people = guildPeople(guild.no, game).map((one) => ({ ...one, g_rankPoint: points.get(one.c_no) }));
    return { guildPeople: people.sort((a, b) => b.g_rankPoint - a.g_rankPoint), eventInfo: contestInfo(game) };
  },

  editGuildMessage(player, { msg }, game) {
    const { character } = player;
    guildFor(character, RANK.member, game);
    character.guild.g_msg = readText(msg);
    tellGuild(character, game);
    return said('guildSaved', player);
  },

  editGuildTaxRateForPrivate(player, { taxRate }, game) {
    const guild = guildFor(player.character, RANK.member, game);
    player.character.guild.g_taxRate = readRate(taxRate, guild.minTaxRate);
    return said('guildSaved', player);
  },

  editGuildNotice(player, { notice }, game) {
    const guild = guildFor(player.character, RANK.master, game);
    guild.notice = readText(notice);
    tellNotice(guild, player.character, game);
    return said('guildSaved', player);
  },

  editGuildIntro(player, { intro }, game) {
    guildFor(player.character, RANK.master, game).intro = readText(intro);
    return said('guildSaved', player);
  },

  editGuildMinTaxRate(player, { minTaxRate }, game) {
    const guild = guildFor(player.character, RANK.master, game);
    guild.minTaxRate = readRate(minTaxRate, 0);
    return { minTaxRate: guild.minTaxRate, ...said('guildSaved', player) };
  },

  /** The answer -1 leads to the shop for diamonds. */
  recruitGuild(player, { type }, game) {
    const guild = guildFor(player.character, RANK.master, game);
    const notice = Object.hasOwn(NOTICES, type) && NOTICES[type];
    if (!notice) throw new Refusal('badRequest');
    const now = game.clock();
    const price = game.data.gameConfig.guildRecruitDiamondCnt;
    if (type === 'free' && isRecruiting(guild, now)) throw new Refusal('isRecruiting');
    if (type === 'cash' && player.account.diamond < price) return { result: -1, ...said('noDiamonds', player) };
    if (type === 'cash') player.goods.pay(price, 'DIAMOND');
    const { days, awaited } = notice;
    guild.recruits = { at: now, until: now + days * DAY_MS, isPaid: type === 'cash', awaited };
    return { ...player.goods.wallet, ...said('recruiting', player) };
  },

  /** Whoever leads a guild hands it on first, or dissolves it. */
  dropOutGuild(player, params, game) {
    const { character } = player;
    guildFor(character, RANK.member, game);
    if (rankOf(player) === RANK.master) throw new Refusal('masterStays');
    leave(character, 'left', game);
    return said('guildLeft', player);
  },

  breakupGuild(player, params, game) {
    const guild = guildFor(player.character, RANK.master, game);
    dissolve(guild, game, { except: player.character });
    return said('guildDissolved', player);
  },

  buyEmblem(player, { emblemNo }, game) {
    const guild = guildFor(player.character, RANK.member, game);
    const item = emblemItems(guild, game.data).find(({ no }) => no === emblemNo);
    if (!item || item.price === 0) throw new Refusal('badRequest');
    if (item.g_no) throw new Refusal('partOwned');
    player.goods.pay(item.price, 'DIAMOND');
    guild.parts.push(item.no);
    announce(guild, 'part', player.character.name, game);
    return { ...player.goods.wallet, ...said('bought', player) };
  },

  editEmblem(player, { emblem }, game) {
    const guild = guildFor(player.character, RANK.master, game);
    guild.emblem = readEmblem(emblem, guild, game.data);
    for (const { character } of membersOf(guild, game.store)) character.guild.g_emblem = guild.emblem;
    announce(guild, 'emblem', player.character.name, game);
    return said('guildSaved', player);
  },
};

/** What officers and the master decide about people. */
const leading = {
  getGuildRequestList({ character, data }, params, game) {
    const guild = guildFor(character, RANK.member, game);
    const requestList = openRequests(guild).map(({ cNo }) => {
      const applicant = findApplicant(guild, cNo, game);
      return characterForClient(applicant.character, applicant.account, data);
    });
    return { requestList, g_permission: character.guild.g_permission };
  },

  acceptGuildRequest(player, { request_cNo: no }, game) {
    const guild = guildFor(player.character, RANK.officer, game);
    accept(guild, findApplicant(guild, no, game), game);
    return { request_cNo: no, ...said('requestAccepted', player) };
  },

  rejectGuildRequest(player, { request_cNo: no }, game) {
    const guild = guildFor(player.character, RANK.officer, game);
    reject(guild, findApplicant(guild, no, game), game);
    return { request_cNo: no, ...said('requestRejected', player) };
  },

  /** One step up or down. To make an officer the master hands the guild over. */
  editGuildPeoplePermission(player, { request_cNo: no, permission }, game) {
    const { character } = player;
    const guild = guildFor(character, RANK.master, game);
    const member = findMember(guild, no, game);
    const isStep = Object.values(RANK).includes(permission) && Math.abs(permission - rankOf(member)) === 1;
    if (member.character === character || !isStep) throw new Refusal('badRequest');
    setRank(member.character, permission, game);
    if (permission === RANK.master) {
      character.guild.g_permission = RANK.officer;
      tellGuild(character, game);
    }
    return said('guildSaved', player);
  },

  exileGuildCharacter(player, { request_cNo: no }, game) {
    const guild = guildFor(player.character, RANK.master, game);
    const member = findMember(guild, no, game);
    if (member.character === player.character) throw new Refusal('badRequest');
    exile(member, game);
    return said('memberExiled', player);
  },
};

/** For those who look for a guild. */
const searching = {
  /** New guilds have the free parts; what a guild has bought is its own. */
  getEmblemItemList: ({ character, data }, params, { store }) => ({
    itemList: emblemItems(findGuild(character.guild?.g_no, store), data),
  }),

  createGuild(player, { guildName, emblem }, game) {
    const { goods, character, data } = player;
    if (character.guild) throw new Refusal('hasGuild');
    checkName(guildName, () => guildsIn(game.store).some((one) => data.isCalled(one, guildName)));
    const chosen = readEmblem(emblem, null, data);
    goods.pay(data.gameConfig.createGuildPrice);
    const now = game.clock();
    const guild = newGuild({ no: game.store.nextNo(), name: guildName, emblem: chosen, founded: now });
    for (const one of guildsIn(game.store)) one.requests = one.requests.filter(({ cNo }) => cNo !== character.no);
    guildsIn(game.store).push(guild);
    enroll(character, guild, RANK.master, now);
    note(guild, 'founded', character.name, now);
    return { ...goods.wallet, guildInfo: guildRecord(guild, data), ...said('guildFounded', player) };
  },

  /** Paid notices come first, then the newest. */
  getGuildRecruitList({ data }, params, { clock, store }) {
    const weight = ({ recruits }) => (recruits?.isPaid ? 1e15 : 0) + (recruits?.at ?? 0);
    const guilds = guildsIn(store).filter((guild) => isRecruiting(guild, clock()));
    guilds.sort((a, b) => weight(b) - weight(a));
    return { guildList: guilds.slice(0, SHOWN_GUILDS).map((guild) => guildRecord(guild, data)) };
  },

  searchGuild({ data }, { searchText }, { store }) {
    if (typeof searchText !== 'string') throw new Refusal('badRequest');
    const wanted = searchText.trim().toLowerCase();
    const found = guildsIn(store).filter((guild) => data.nameOf(guild).toLowerCase().includes(wanted));
    return { guildList: found.slice(0, SHOWN_GUILDS).map((guild) => guildRecord(guild, data)) };
  },

  getGuildDetail({ data }, { guildNo }, game) {
    const guild = guildAt(guildNo, game);
    const [master] = membersOf(guild, game.store);
    return { guild: { ...guildRecord(guild, data), c_name: data.nameOf(master.character) } };
  },

  requestJoinGuild(player, { guildNo }, game) {
    requestToJoin(player.character, guildAt(guildNo, game), game);
    return said('requestSent', player);
  },

  getMyRequestGuildList({ character, data }, params, { store }) {
    const guildList = guildsIn(store).flatMap((guild) =>
      guild.requests
        .filter(({ cNo }) => cNo === character.no)
        .map(({ at, isRejected }) => ({
          ...guildRecord(guild, data),
          ...{ request_date: dateText(at), reject_flag: isRejected ? 1 : 0 },
        })),
    );
    return { guildList };
  },

  deleteMyRequestGuild(player, { guildNo }, game) {
    withdraw(player.character, guildAt(guildNo, game), game);
    return { guildNo, ...said('requestDeleted', player) };
  },
};

export default {
  ...ownGuild,
  ...leading,
  ...searching,

  /** Guild chat reaches all members who are there, whether they have it open or not. */
  enterGuildChat({ character }, params, game) {
    guildFor(character, RANK.member, game);
    return {};
  },
  exitGuildChat: () => ({}),

  /** The server knows by itself whose guild a connection hears. */
  updateSocketForGuild() {},
};

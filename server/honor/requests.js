import { dateText, weekNumber, weekStart } from '../calendar.js';
import { wornBadgeRecord } from '../characterInfo/badges.js';
import { characterForClient } from '../characterInfo/characters.js';
import { kindRecord, wornRecords } from '../goods/items.js';
import { contestInfo, rankGuilds } from '../guild/contest.js';
import { guildRecord } from '../guild/records.js';
import { addTexts, Refusal, textFor } from '../refusal.js';
import { clearRecord, findFighter, rankClears, SHOWN_WEEKS } from './clears.js';
import { rankHonor } from './honor.js';
import { currentHunt, huntInfo, rankHunters } from './hunt.js';

addTexts({
  noHonorYet: { kr: '아직 명예 점수를 얻지 않았어요.', en: 'No honor has been earned there yet.' },
});

const SHOWN_GUILDS = 50;
const SHOWN_TEAMS = 20;
const SHOWN_HUNTERS = 50;
const HONOR_PAGE = 20;

/** The lists of honor: how many weeks ago, and whether around the player's own place. */
const HONOR_LISTS = {
  thisWeek: { ago: 0 },
  past: { ago: 1 },
  myRank: { ago: 0, isOwn: true },
  pastMyRank: { ago: 1, isOwn: true },
};

const personRecord = ({ account, character }, data) => ({
  ...characterForClient(character, account, data),
  ...wornBadgeRecord(character, data),
});

/** "12.21 ~ 12.27" */
function weekText(week) {
  const day = (ms) => dateText(ms).slice(5).replace('-', '.');
  return `${day(weekStart(week))} ~ ${day(weekStart(week + 1) - 1)}`;
}

/** The clears of a week's challenge; "myTeamInfo" is the best of those that the character took part in. */
function challengeRanking({ character, data }, week, game) {
  const ranked = rankClears(week, game);
  const own = ranked.findIndex(({ members }) => members.some(({ no }) => no === character.no));
  return {
    ...{ dungeonNo: data.challengeOf(week).d_no, date: weekText(week), reward: data.events.challenge.reward },
    rankList: ranked.slice(0, SHOWN_TEAMS).map((clear) => clearRecord(clear, game)),
    myTeamInfo: own < 0 ? null : { ...clearRecord(ranked[own], game), rank: own + 1 },
  };
}

export default {
  /** "myGuildInfo" brings the place of a guild that may not be among the first. */
  getGuildRankList({ character, data }, params, game) {
    const ranked = rankGuilds(game);
    const record = ({ guild, points }) => ({ ...guildRecord(guild, data), g_eventPoint: points });
    const own = ranked.findIndex(({ guild }) => guild.no === character.guild?.g_no);
    return {
      rankList: ranked.slice(0, SHOWN_GUILDS).map(record),
      myGuildInfo: own < 0 ? null : { ...record(ranked[own]), rank: own + 1 },
      eventInfo: contestInfo(game),
    };
  },

  getTodayDungeonRankList: (player, params, game) => challengeRanking(player, weekNumber(game.clock()), game),

  /** So many weeks ago. */
  getPastDungeonRankList(player, { interval }, game) {
    if (!Number.isInteger(interval) || interval < 0 || interval >= SHOWN_WEEKS) throw new Refusal('badRequest');
    return challengeRanking(player, weekNumber(game.clock()) - interval, game);
  },

  /** `limit` is how many the client will have with this page. */
  getHonorRankList({ character, data, language }, { limit, type }, game) {
    const list = Object.hasOwn(HONOR_LISTS, type) && HONOR_LISTS[type];
    if (!list || !Number.isInteger(limit) || limit < HONOR_PAGE) throw new Refusal('badRequest');
    const ranked = rankHonor(weekNumber(game.clock()) - list.ago, game);
    const own = ranked.findIndex((one) => one.character === character);
    if (list.isOwn ? own < 0 : ranked.length === 0) return { notFound: 1, msg: textFor('noHonorYet', language) };
    const first = list.isOwn ? Math.max(0, own - HONOR_PAGE / 2) : limit - HONOR_PAGE;
    const record = (one, i) => ({ ...personRecord(one, data), c_honorPoint: one.points, c_rank: first + i + 1 });
    return {
      honorRankList: ranked.slice(first, first + HONOR_PAGE).map(record),
      reward: data.events.honor.reward,
    };
  },

  /** During a hunt, only who has caught something has a place. */
  getPrivateRankList({ character, data }, params, game) {
    const ranked = rankHunters(currentHunt(game), game);
    const record = (one) => ({ ...personRecord(one, data), c_eventPoint: one.points ?? 0 });
    const own = ranked.findIndex((one) => one.character === character);
    return {
      rankList: ranked.slice(0, SHOWN_HUNTERS).map(record),
      myRankInfo: own < 0 ? null : { ...record(ranked[own]), rank: own + 1 },
      eventInfo: huntInfo(game),
    };
  },

  /** Somebody of a battle as they came into it, or as the records of the challenge know them. */
  getRankCharacterDetailInfo({ account, data }, { clearNo, request_cNo: no }, game) {
    const fighter = findFighter(clearNo, no, game);
    if (fighter) return { characterInfo: fighter };
    const { result } = game.battles.result(clearNo, account);
    const entry = result.fighters.find(({ member }) => member.character.no === no);
    if (!entry) throw new Refusal('noCharacter');
    const { before: character, member } = entry;
    const record = personRecord({ account: member.account, character }, data);
    return { characterInfo: { ...record, itemList: wornRecords(character, data) } };
  },

  /** The items behind the numbers of a ranking's rewards. */
  getRewardInfo({ data }, { rewardNoList }) {
    const numbers = new Set(Array.isArray(rewardNoList) ? rewardNoList : []);
    const rewards = data.rankRewards.filter(({ reward_no }) => numbers.has(reward_no));
    return {
      rewardList: rewards.map(({ reward_no, itemNo, count }) =>
        kindRecord(data.item(itemNo), { reward_no, i_cnt: count }),
      ),
    };
  },
};

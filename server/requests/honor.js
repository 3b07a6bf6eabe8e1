import { wornBadgeRecord } from '../growth/badges.js';
import { contestInfo, rankGuilds } from '../guilds/contest.js';
import { guildRecord } from '../guilds/records.js';
import { kindRecord } from '../items.js';
import { Refusal } from '../refusal.js';

const SHOWN_GUILDS = 50;

export default {
  /** "myGuildInfo" brings the place of a guild that may not be among the first. */
  getGuildRankList({ character, data }, params, game) {
    const ranked = rankGuilds(game);
    const record = ({ guild, points }) => ({ ...guildRecord(guild, data), g_eventPoint: points });
    const own = ranked.findIndex(({ guild }) => guild.no === character?.guild?.g_no);
    return {
      rankList: ranked.slice(0, SHOWN_GUILDS).map(record),
      myGuildInfo: own < 0 ? null : { ...record(ranked[own]), rank: own + 1 },
      eventInfo: contestInfo(game),
    };
  },

  /** Somebody of the battle as they came into it. */
  getRankCharacterDetailInfo({ account, data }, { clearNo, request_cNo: no }, { battles }) {
    const { result } = battles.result(clearNo, account);
    const entry = result.entries.find(({ member }) => member.character.no === no);
    if (!entry) throw new Refusal('noCharacter');
    const { before, worn, member } = entry;
    return { characterInfo: { ...before, ...wornBadgeRecord(member.character, data), itemList: worn } };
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

import { dailyMissions, waitingRewards } from '../achievement/achievements.js';
import { returnedFrings } from '../fring/adventures.js';
import { readyDeals } from '../gamble/devilDeals.js';
import { contestInfo } from '../guild/contest.js';
import { findGuild, openRequests, RANK, rankOf } from '../guild/records.js';
import { currentHunt } from '../honor/hunt.js';
import { unreadMail } from '../post/mail.js';
import { Refusal } from '../refusal.js';

/**
 * What the village counts on its buildings and buttons, worked out from the state whenever it is asked for. Each
 * gets the player and the game.
 */
const COUNTERS = {
  newPostCount: ({ account }) => unreadMail(account),
  achievementCountList: waitingRewards,
  dailyMissionInfo: dailyMissions,
  fringCompleteCnt: returnedFrings,
  devilCompleteCnt: readyDeals,
  guildReqCount: joinRequests,
  SHOP: (player, { data }) => (data.events.shop ? 1 : 0),
  GUILD: (player, game) => (contestInfo(game) ? 1 : 0),
  PRIVATE: (player, game) => (currentHunt(game) === null ? 0 : 1),
};

/** For those who decide on them. */
function joinRequests({ character }, { store }) {
  const guild = findGuild(character.guild?.g_no, store);
  return guild && rankOf({ character }) >= RANK.officer ? openRequests(guild).length : 0;
}

const OF_TYPE = {
  all: Object.keys(COUNTERS),
  achievement: ['achievementCountList', 'dailyMissionInfo', 'GUILD', 'PRIVATE'],
  guild: ['guildReqCount'],
  post: ['newPostCount'],
  fring: ['fringCompleteCnt'],
  purchase: [],
};
/** These are asked for without saying for which character. */
const OF_ACCOUNT = ['fring', 'purchase'];

export function badgeInfo(player, type, game) {
  if (!Object.hasOwn(OF_TYPE, type)) throw new Refusal('badRequest');
  if (!player.character && !OF_ACCOUNT.includes(type)) throw new Refusal('notEntered');
  const counts = OF_TYPE[type].map((name) => [name, COUNTERS[name](player, game)]);
  return { ...Object.fromEntries(counts), ...purchaseEvent(game) };
}

/** Goes with every answer: one without it tells the client that the event is over. */
function purchaseEvent({ address, data }) {
  const { purchase } = data.events;
  return purchase && { purchaseEventInfo: { ...purchase, bannerUrl: address + purchase.bannerUrl } };
}

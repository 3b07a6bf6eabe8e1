import { leftovers, takeLeftover } from '../goods/leftovers.js';
import { addSlot, collect, describe, explore, finishNow, slotsOf } from './adventures.js';
import { feed, mealInfo, summon, summonInfo, upgrade } from './raising.js';
import { fringRecord, fringsOf } from './records.js';

/** The house of the frings. All of it is about the player's character, whose goods every handler takes first. */
export default {
  getFringInfo: ({ goods: { character } }, params, game) => ({
    fringList: fringsOf(character).map((fring) => fringRecord(fring, game)),
    fring_slotCnt: slotsOf(character),
  }),

  getSummonInfo: (player, { rNo }, game) => summonInfo(player, rNo, game),
  summon: (player, { rNo }, game) => summon(player, rNo, game),
  feedFringInfo: (player, params, game) => mealInfo(player, params, game),
  feedFring: (player, params, game) => feed(player, params, game),
  upgradeFring: (player, { rNo }, game) => upgrade(player, rNo, game),

  addFringSlot(player, params, game) {
    addSlot(player, game);
    return { fring_slotCnt: slotsOf(player.character), ...player.goods.wallet };
  },
  getFringDetail: (player, params, game) => describe(player.goods, params, game),
  exploreFring(player, params, game) {
    explore(player, params, game);
    return {};
  },
  finishNow: (player, params, game) => finishNow(player, params, game),
  exploreReward: (player, { advNo }, game) => ({ ...collect(player, advNo, game), ...player.goods.wallet }),

  /** What did not fit into the bag is offered on the result screen. */
  exploreRewardInvenList: ({ goods: { account, data } }, { advNo }) => ({ rewardList: leftovers(account, advNo, data) }),
  getExploreRewardItem({ goods }, { rewardNo }) {
    takeLeftover(goods, rewardNo);
    return goods.wallet;
  },
};

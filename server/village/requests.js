import { countDeeds } from '../achievement/achievements.js';
import { clockText } from '../calendar.js';
import { setPlaying } from '../guild/people.js';
import { membershipRecord } from '../guild/records.js';
import { badgeInfo } from './counters.js';
import { structureList, upgrade } from './structures.js';

export default {
  /** The presence of "isTutorial" leads a new character to its first battle. */
  enterVillage(player, params, game) {
    const { account, character } = player;
    game.battles.arrive(account);
    game.rooms.leave(account);
    player.channelNo = undefined;
    setPlaying(player, character, game);
    // A guild may have taken the character in, or thrown it out, while the player was choosing.
    return {
      guildInfo: membershipRecord(character, game.data),
      ...(character.isNew && { isTutorial: 1 }),
      // Who lost the connection after that battle comes this way.
      ...(character.awaitsTour && { isFirstVisit: 1 }),
    };
  },

  getStructureList: ({ account }, params, { data }) => ({ structureList: structureList(account, data) }),

  upgradeStructure(player, { structureNo, costType }, game) {
    upgrade(player, structureNo, costType, game.data);
    countDeeds(player, { build: 1 }, game);
    return player.goods.wallet;
  },

  /** The reply has a name of its own. */
  getServerTime: (player, params, { clock }) => ({ sKey: 'serverTime', time: clockText(clock()) }),

  getBadgeInfo: (player, { type }, game) => badgeInfo(player, type, game),

  /** Only measures the connection. */
  getDummyData: () => ({}),
};

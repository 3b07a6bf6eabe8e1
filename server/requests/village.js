import { Refusal } from '../refusal.js';
import { structureList, upgrade } from '../structures.js';

export default {
  /** The presence of "isTutorial" leads a new character to its first battle. */
  enterVillage({ account, character }, params, { battles }) {
    if (!character) throw new Refusal('notEntered');
    battles.arrive(account);
    return character.isNew ? { isTutorial: 1 } : {};
  },

  getStructureList: ({ account }, params, { data }) => ({ structureList: structureList(account, data) }),

  upgradeStructure({ account }, { structureNo, costType }, { data, store }) {
    upgrade(account, structureNo, costType, data);
    store.save();
    return { gold: account.gold, diamond: account.diamond };
  },

  /** Calendar time without a zone, as in "Thu Dec 24 2026 18:00:00"; the reply has a name of its own. */
  getServerTime() {
    return { sKey: 'serverTime', time: new Date().toString().slice(0, 24) };
  },

  getBadgeInfo(player, { type }) {
    return type === 'all' ? { newPostCount: 0, fringCompleteCnt: 0 } : {};
  },
};

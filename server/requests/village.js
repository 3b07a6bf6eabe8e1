import { Refusal } from '../refusal.js';

export default {
  /** The presence of "isTutorial" leads a new character to its first battle. */
  enterVillage({ account, character }, params, { battles }) {
    if (!character) throw new Refusal('notEntered');
    battles.arrive(account);
    return character.isNew ? { isTutorial: 1 } : {};
  },

  getStructureList(player, params, { data }) {
    return { structureList: data.structures };
  },

  /** Calendar time without a zone, as in "Thu Dec 24 2026 18:00:00"; the reply has a name of its own. */
  getServerTime() {
    return { sKey: 'serverTime', time: new Date().toString().slice(0, 24) };
  },

  getBadgeInfo(player, { type }) {
    return type === 'all' ? { newPostCount: 0, fringCompleteCnt: 0 } : {};
  },
};

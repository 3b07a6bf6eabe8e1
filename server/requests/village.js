import { Refusal } from '../refusal.js';

export default {
  enterVillage({ character }) {
    if (!character) throw new Refusal('notEntered');
    return {};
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

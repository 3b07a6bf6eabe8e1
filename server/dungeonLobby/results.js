import { characterForClient } from '../characterInfo/characters.js';
import { hasBlocked } from '../common/friends.js';
import { itemForClient, leftovers, takeLeftover } from '../goods/leftovers.js';
import { Refusal } from '../refusal.js';

/** What players ask on the screens after a battle. */
export default {
  getBattleResult({ account, data }, { clearNo }, { battles }) {
    const { result, entry } = battles.result(clearNo, account);
    return {
      clearState: result.outcome,
      clearTime: result.clearTime,
      characterInfo: characterForClient(entry.before, account, data),
      rewardExp: entry.exp,
      rewardGold: entry.gold,
      rewardFatigue: entry.fatigue,
      rewardGuildExp: entry.guildExp ?? 0,
      guildTaxRate: entry.taxRate ?? 0,
      monsterDropEvent: result.eventPoints,
      addStatInfo: entry.gains,
      isLevelUp: entry.isLevelUp ? 1 : 0,
      gold: account.gold,
      diamond: account.diamond,
    };
  },

  /** An altar's battle brings honor; points of 0 are not shown. */
  getAltarResult({ account, data }, { clearNo }, { battles }) {
    const { result, entry } = battles.result(clearNo, account);
    const { outcome: clearState, clearTime } = result;
    const none = { honorPoint: 0, luckyPoint: 0, clearTimePoint: 0, survivalPoint: 0, survivalAllPoint: 0 };
    const characterInfo = characterForClient(entry.before, account, data);
    return { clearState, clearTime, characterInfo, ...none, ...entry.honor };
  },

  getBattleReward({ account }, { clearNo }, { battles, data }) {
    const { entry } = battles.result(clearNo, account);
    if (entry.isBagFull) return { rewardList: null, isInvenOpen: 1 };
    return { rewardList: entry.items.map((item, i) => itemForClient(item, data, i)) };
  },

  /** What did not fit into the bag is offered on the result screen. */
  getBattleRewardInvenList: ({ account, data }, { clearNo }) => ({ rewardList: leftovers(account, clearNo, data) }),

  getBattleRewardItem({ goods }, { rewardNo }) {
    takeLeftover(goods, rewardNo);
    return {};
  },

  /** The whole party's record. */
  getBattleRewardList({ account }, { clearNo }, { battles, data }) {
    const { result } = battles.result(clearNo, account);
    return {
      rewardList: result.fighters.map(({ member, isOwner, items }) => ({
        characterInfo: {
          ...characterForClient(member.character, member.account, data),
          ...{ dmg: member.unit.damage, owner: isOwner ? 1 : 0, isRelation: hasBlocked({ account }, member) ? 1 : 0 },
        },
        ...(items.length > 0 && { itemInfo: itemForClient(items[0], data, 0) }),
      })),
    };
  },

  finishBattle({ account }, params, { battles }) {
    const member = battles.find(account);
    if (!member?.battle.result) throw new Refusal('noBattle');
    battles.sendHome(member);
    return {};
  },
};

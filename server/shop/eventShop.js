import { countDeeds, isAchieved } from '../achievement/achievements.js';
import { monthText } from '../calendar.js';
import { kindRecord } from '../goods/items.js';
import { addTexts, Refusal } from '../refusal.js';

addTexts({
  soldOut: { kr: '더 이상 구매할 수 없어요.', en: 'You have bought all there are.' },
});

/** Each month fills the shop anew. */
const boughtBy = ({ eventShop }, now) => (eventShop?.month === monthText(now) ? eventShop.counts : {});

const badgeOf = ({ badgeNo }, { badges }) => badges.find(({ b_no }) => b_no === badgeNo);

/** What a purchase names a reward by: the item, or the achievement that earns the badge. */
const numberOf = (reward, data) => reward.itemNo ?? badgeOf(reward, data).achievements[0];

function countOf(reward, player, game) {
  if (reward.badgeNo) return isAchieved(badgeOf(reward, game.data), player, game) ? 1 : 0;
  return boughtBy(player.account, game.clock())[reward.itemNo] ?? 0;
}

export function eventShopInfo({ goods }, game) {
  const { address, data } = game;
  const { bannerUrl, rewards } = data.events.shop;
  const describe = (reward) => {
    if (reward.itemNo) return kindRecord(data.item(reward.itemNo), { i_cnt: reward.count });
    const { b_no, b_name } = badgeOf(reward, data);
    return { b_no, b_name, ach_no: numberOf(reward, data) };
  };
  return {
    eventItemCnt: goods.account.eventPoints ?? 0,
    banner_url: address + bannerUrl,
    rewardList: rewards.map((reward) => ({
      ...describe(reward),
      ...{ type: reward.type, eventPrice: reward.price, maxCnt: reward.max, currentCnt: countOf(reward, goods, game) },
    })),
  };
}

export function buyEventReward(player, { type, no }, game) {
  const { goods } = player;
  const { clock, data } = game;
  const reward = data.events.shop.rewards.find((one) => one.type === type && numberOf(one, data) === no);
  if (!reward) throw new Refusal('notSold');
  const count = countOf(reward, goods, game);
  if (count >= reward.max) throw new Refusal('soldOut');
  goods.pay(reward.price, 'EVENT_POINT');
  if (reward.badgeNo) {
    countDeeds(player, { eventBadge: 1 }, game);
    return;
  }
  goods.add(reward.itemNo, reward.count);
  const counts = { ...boughtBy(goods.account, clock()), [reward.itemNo]: count + 1 };
  goods.account.eventShop = { month: monthText(clock()), counts };
}

import { dayNumber } from '../calendar.js';
import { buyBoxes, isBox } from '../gamble/gambling.js';
import { itemInfo } from '../goods/itemInfo.js';
import { kindRecord } from '../goods/items.js';
import { moveItem } from '../goods/slots.js';
import { addTexts, textFor } from '../refusal.js';
import { buyEventReward, eventShopInfo } from './eventShop.js';
import { buy, offers } from './shop.js';

addTexts({
  sold: { kr: '판매했어요.', en: 'sold.' },
});

const DIAMONDS = 8;

export default {
  /** A product is shown with all about the item that comes with it, if any. */
  getCashShopInfo(player, params, { data }) {
    const bonus = (iNo, i_cnt = 1) => (iNo ? { ...itemInfo({}, { iNo }, data).itemInfo, i_cnt } : {});
    return {
      itemList: data.cashProducts.map(({ bonusItem, bonusCount, ...product }) => ({
        ...bonus(bonusItem, bonusCount),
        ...product,
      })),
    };
  },

  /** Another one each day. Its diamonds are shown as an item, too. */
  getPackageDealInfo(player, params, { clock, data }) {
    const { items, p_diamond_cnt: diamonds, ...packageInfo } = data.packages[dayNumber(clock()) % data.packages.length];
    const all = [{ itemNo: DIAMONDS, count: diamonds }, ...items];
    return { packageInfo, itemList: all.map(({ itemNo, count }) => kindRecord(data.item(itemNo), { i_cnt: count })) };
  },

  getEventShopInfo: (player, params, game) => eventShopInfo(player, game),

  buyEventShopItem(player, params, game) {
    buyEventReward(player, params, game);
    return {};
  },

  getSaleItemList: ({ goods }, { shopNo }) => ({ shopItemList: offers(goods, shopNo) }),

  /** The gambling den sells its boxes here, too, by numbers of its own. */
  buyShopItem({ goods, language, data }, { iNo, count }) {
    const bought = (isBox(iNo, data) ? buyBoxes : buy)(goods, iNo, count);
    return { buyItemList: goods.records(bought), count, msg: textFor('bought', language), ...goods.wallet };
  },

  /** Out of the bag or the storage. */
  sellInvenItem({ goods, language }, { rNo, count }) {
    const { sold, remaining } = goods.sell(rNo, count);
    const msg = textFor('sold', language);
    return { sellItemList: [sold], sellCount: count, remainCount: remaining, msg, ...goods.wallet };
  },

  invenMoveItem: ({ goods }, { rNo, count, targetSlotNo: slotNo }) => ({
    rNo: moveItem(goods, { rNo, count, slotNo, isToStorage: false }),
  }),

  storageMoveItem: ({ goods }, { rNo, count, targetSlotNo: slotNo }) => ({
    rNo: moveItem(goods, { rNo, count, slotNo, isToStorage: true }),
  }),
};

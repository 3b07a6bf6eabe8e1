import { buy, offers } from '../goods/shop.js';
import { moveItem } from '../goods/slots.js';
import { itemInfo } from '../items.js';
import { textFor } from '../refusal.js';

export default {
  /** A product is shown with all about the item that comes with it, if any. */
  getCashShopInfo(player, params, { data }) {
    const bonus = (iNo) => (iNo ? itemInfo({}, { iNo }, data).itemInfo : {});
    return {
      itemList: data.cashProducts.map(({ bonusItem, bonusCount, ...product }) => ({ ...bonus(bonusItem), ...product })),
    };
  },

  getSaleItemList: ({ goods }, { shopNo }) => ({ shopItemList: offers(goods, shopNo) }),

  buyShopItem({ goods, language }, { iNo, count }) {
    const bought = buy(goods, iNo, count);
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

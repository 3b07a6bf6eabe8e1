import { itemInfo } from '../items.js';

export default {
  /** A product is shown with all about the item that comes with it, if any. */
  getCashShopInfo(player, params, { data }) {
    const bonus = (iNo) => (iNo ? itemInfo({}, { iNo }, data).itemInfo : {});
    return { itemList: data.cashProducts.map(({ bonusItem, ...product }) => ({ ...bonus(bonusItem), ...product })) };
  },
};

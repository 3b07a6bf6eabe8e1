import { itemInfo } from '../goods/itemInfo.js';
import { cubeInfo, cubePrice, putIntoCube, takeFromCube } from './devilCube.js';
import { closeDeal, dealList } from './devilDeals.js';
import { gamble, gambleOffers } from './gambling.js';

/** The gambling den with its cube, and the devil's deals. */
export default {
  getGambleItemList: (player, { gambleNo }, { data }) => ({ gambleItemList: gambleOffers(gambleNo, data) }),

  buyGambleItem: ({ goods }, { rNo }, { random }) => ({ buyItemList: gamble(goods, rNo, random), ...goods.wallet }),

  /** There is always enough of everything, so that new goods cost nothing. */
  refreshGambleItem: ({ goods }) => goods.wallet,

  getDevilCubeList: ({ goods }) => cubeInfo(goods),

  getPriceDevilCube: ({ goods }, { rNo }) => ({ devilCubePrice: cubePrice(goods, rNo) }),

  registerDevilCube({ goods }, { rNo }) {
    putIntoCube(goods, rNo);
    return goods.wallet;
  },

  takeoutDevilCube({ goods }, { rNo }) {
    takeFromCube(goods, rNo);
    return {};
  },

  getDevilItemInfo: (player, params, { data }) => itemInfo(player, params, data),

  getDealOfDevilList: ({ goods }, params, { clock }) => ({ devilShopList: dealList(goods, clock()) }),

  dealOfDevil({ goods }, params, { clock }) {
    closeDeal(goods, params, clock());
    return goods.wallet;
  },
};

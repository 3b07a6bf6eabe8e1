import { itemInfo } from '../goods/itemInfo.js';
import { worthOf } from '../goods/items.js';
import { addTexts, Refusal, textFor } from '../refusal.js';
import { mayReview } from '../village/structures.js';
import { tendMarket } from './merchants.js';
import {
  addSlot,
  buy,
  checkTradable,
  COMMISSION,
  findOffer,
  giveBack,
  offerRecord,
  offersOf,
  offersOnSale,
  openOffers,
  priceLimit,
  register,
  registrationFee,
  termsRecord,
  unitPrice,
} from './offers.js';
import { searchOffers, sortOffers } from './search.js';

addTexts({
  notReviewer: { kr: '심사할 권한이 없어요.', en: 'You may not review offers.' },
});

const CHEAPEST = 3;

const records = (offers, game) => ({ auctionList: offers.map((offer) => offerRecord(offer, game)) });

function checkReviewer({ account }, { store }) {
  if (!mayReview(account, store)) throw new Refusal('notReviewer');
}

/** Reviewers decide on the goods of others only. */
const waitingFor = ({ account }, game) =>
  openOffers(game).filter(({ awaitsReview, seller }) => awaitsReview && seller !== account.no);

export default {
  getAuctionList(player, params, game) {
    tendMarket(game);
    return records(searchOffers(player, params, game), game);
  },

  getAuctionItemInfo(player, { rNo }, game) {
    const offer = findOffer(rNo, game);
    const info = itemInfo(player, {}, game.data, offer.item);
    return { ...info, itemInfo: { ...info.itemInfo, ...termsRecord(offer, game) } };
  },

  buyAuctionItem(player, { rNo }, game) {
    buy(player, rNo, game);
    return { msg: textFor('bought', player.language), ...player.goods.wallet };
  },

  /** What others ask for the same, each for one piece. */
  getRegistItemInfo({ goods }, { rNo, count }, game) {
    const { data } = game;
    const item = goods.find(rNo);
    checkTradable(item, data);
    if (count !== item.count) throw new Refusal('tooMany');
    const rivals = offersOnSale(game)
      .filter((offer) => offer.item.no === item.no)
      .sort((a, b) => unitPrice(a) - unitPrice(b));
    const sum = rivals.reduce((total, offer) => total + unitPrice(offer), 0);
    return {
      itemInfo: goods.record(item),
      cheapestList: rivals.slice(0, CHEAPEST).map((one) => ({ ...offerRecord(one, game), i_price: unitPrice(one) })),
      avgPrice: rivals.length > 0 ? Math.round(sum / rivals.length) : worthOf(item, data),
      ...{ registerPrice: registrationFee(item, data), commission: COMMISSION, i_limitPrice: priceLimit(item, data) },
    };
  },

  registrationItem(player, params, game) {
    register(player, params, game);
    return player.goods.wallet;
  },

  getMyAuctionList(player, params, game) {
    tendMarket(game);
    return records(sortOffers(offersOf(player.account, game), params, game), game);
  },

  cancelAuctionItem({ account }, { rNo }, game) {
    const offer = findOffer(rNo, game);
    if (offer.seller !== account.no) throw new Refusal('offerGone');
    giveBack(offer, 'withdrawn', game);
    return {};
  },

  addAuctionSlot: (player, params, game) => ({ slotCnt: addSlot(player, game), ...player.goods.wallet }),

  getReviewList(player, params, game) {
    checkReviewer(player, game);
    return records(sortOffers(waitingFor(player, game), params, game), game);
  },

  reviewAuctionItem(player, { rNo, pass }, game) {
    checkReviewer(player, game);
    const offer = waitingFor(player, game).find(({ item }) => item.rNo === rNo);
    if (!offer) throw new Refusal('offerGone');
    if (pass === 1) offer.awaitsReview = false;
    else giveBack(offer, 'refused', game);
    return {};
  },
};

import { timeLeft } from '../calendar.js';
import { itemRecord, worthOf } from '../goods/items.js';
import { deliver, GOLD_POUCH } from '../post/mail.js';
import { addTexts, Refusal, textFor } from '../refusal.js';
import { BUILDING, effectOf } from '../village/structures.js';

addTexts({
  offerGone: { kr: '이미 팔렸거나 내려간 물건이에요.', en: 'This item is no longer for sale.' },
  ownOffer: { kr: '자신이 올린 물건이에요.', en: 'You offered this item yourself.' },
  offersFull: { kr: '더 이상 물건을 올릴 수 없어요.', en: 'You cannot offer any more items.' },
  notTraded: { kr: '다른 사람에게 넘길 수 없는 아이템이에요.', en: 'This item cannot be given to others.' },
  badPrice: { kr: '올릴 수 없는 가격이에요.', en: 'This price is not possible.' },
  merchant: { kr: '떠돌이 상인', en: 'Traveling Merchant' },
});

const MAX_PRICE = 1_000_000_000;
/** Of the price, in percent; the seller gets the rest. */
export const COMMISSION = 5;
const OFFER_MS = 48 * 60 * 60 * 1000;
/** Asking more than so many times the worth has to be approved first. */
const APPROVED_FACTOR = 10;
/** What can be bought beside the places that the building gives: in diamonds, each one so much dearer. */
const MAX_BOUGHT_SLOTS = 10;
const SLOT_PRICE = 20;
/** Merchants are no account. */
export const MERCHANT = 0;

/**
 * What is for sale: `{ item, price, seller, sellerName, since, endsAt, awaitsReview }`, with the price of the whole stack
 * and the number of the seller's account. An offer is known by its item's number. Accounts and offers change in one go, after
 * everything that can be refused.
 */
export const offersIn = (store) => (store.data.market ??= []);

const isOpen = ({ endsAt }, { clock }) => endsAt > clock();
export const openOffers = (game) => offersIn(game.store).filter((offer) => isOpen(offer, game));
/** What everybody sees. */
export const offersOnSale = (game) => openOffers(game).filter(({ awaitsReview }) => !awaitsReview);
export const offersOf = (account, game) => openOffers(game).filter(({ seller }) => seller === account.no);

export function findOffer(rNo, game) {
  const offer = openOffers(game).find(({ item }) => item.rNo === rNo);
  if (!offer) throw new Refusal('offerGone');
  return offer;
}

function remove(offer, store) {
  const offers = offersIn(store);
  offers.splice(offers.indexOf(offer), 1);
}

const sellerOf = ({ seller }, { store }) => store.data.accounts.find(({ no }) => no === seller);

export const unitPrice = ({ price, item }) => Math.floor(price / item.count);
/** The highest price of one that nobody has to approve. */
export const priceLimit = (item, data) => Math.max(1, worthOf(item, data) * APPROVED_FACTOR);
/** In diamonds: only precious goods cost something to offer. */
export const registrationFee = (item, data) => Math.max(0, (item.grade ?? data.item(item.no).i_grade) - 3);

/** How many offers an account may have open. */
const slotsOf = (account, data) => effectOf(account, BUILDING.auction, data) + (account.offerSlots ?? 0);

/** Returns how many there are then. */
export function addSlot({ account, goods }, { data }) {
  const slot = (account.offerSlots ?? 0) + 1;
  if (slot > MAX_BOUGHT_SLOTS) throw new Refusal('allSlotsOpen');
  goods.pay(SLOT_PRICE * slot, 'DIAMOND');
  account.offerSlots = slot;
  return slotsOf(account, data);
}

/** What may go from one player to another. */
export function checkTradable(item, data) {
  if (!data.item(item.no).i_canAuction || item.owner) throw new Refusal('notTraded');
}

/** Puts goods on the market; from players they come out of the bag first. */
export function putUp(item, price, seller, { store, data, clock }, duration = OFFER_MS) {
  const awaitsReview = price > priceLimit(item, data) * item.count;
  const offer = { item, price, seller, since: clock(), endsAt: clock() + duration, awaitsReview };
  offersIn(store).push(offer);
  return offer;
}

export function register({ account, character, goods }, { rNo, count, price }, game) {
  const item = goods.find(rNo);
  checkTradable(item, game.data);
  if (!Number.isSafeInteger(price) || price < 1 || price > MAX_PRICE) throw new Refusal('badPrice');
  if (offersOf(account, game).length >= slotsOf(account, game.data)) throw new Refusal('offersFull');
  goods.pay(registrationFee(item, game.data), 'DIAMOND');
  const { slotNo, ...taken } = goods.take(rNo, count);
  putUp(taken, price, account.no, game).sellerName = character.name;
}

export function buy({ account, goods }, rNo, game) {
  const offer = findOffer(rNo, game);
  if (offer.awaitsReview) throw new Refusal('offerGone');
  if (offer.seller === account.no) throw new Refusal('ownOffer');
  goods.pay(offer.price);
  goods.put({ ...offer.item });
  settle(offer, game);
}

/** The goods have gone to a buyer: the seller finds the money in the mail. */
export function settle(offer, game) {
  remove(offer, game.store);
  const { item, price } = offer;
  const account = sellerOf(offer, game);
  const count = price - Math.floor((price * COMMISSION) / 100);
  if (account) deliver(game, account, { text: 'sold', about: item, itemNo: GOLD_POUCH, count });
}

/** Nobody has bought them: the goods go back to the seller by mail. `text` is the letter that says why. */
export function giveBack(offer, text, game) {
  remove(offer, game.store);
  const account = sellerOf(offer, game);
  if (account) deliver(game, account, { text, about: offer.item, item: offer.item });
}

/** Who offers the goods, and for how much. */
export const termsRecord = ({ price, seller, sellerName }, { data }) => ({
  ...{ user_no: seller, c_name: seller === MERCHANT ? textFor('merchant', data.language) : sellerName },
  ...{ i_price: price, i_priceType: 'GOLD' },
});

/** An offer as clients read it. */
export function offerRecord(offer, game) {
  const { item, endsAt, awaitsReview } = offer;
  const { data, clock, language } = game;
  return {
    ...itemRecord(item, 0, data),
    ...termsRecord(offer, game),
    ...{ remainTime: timeLeft(endsAt - clock(), language), isPass: awaitsReview ? 0 : 1 },
    limitPrice: priceLimit(item, data),
  };
}

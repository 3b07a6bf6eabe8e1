import { HOUR_MS } from '../calendar.js';
import { worthOf } from '../goods/items.js';
import { giveBack, MERCHANT, offersIn, putUp, settle } from './offers.js';

/** Traveling merchants keep so many offers open, that a lone player finds a market too. */
const OFFERS = 60;
const LARGEST_STACK = 20;
/** Some ask far too much, which somebody has to look at first. */
const GREED = 0.05;

/** What they pay for a player's goods, in parts of the worth, and how long they think about it. */
const BUYS_FOR = 0.4;
const BUYS_AFTER_MS = 10 * 60 * 1000;

/** What happens on the market by itself: called every second, and before each request. */
export function tendMarket(game) {
  const { store, clock } = game;
  const offers = offersIn(store);
  for (const offer of offers.filter(({ endsAt }) => endsAt <= clock())) giveBack(offer, 'expired', game);
  for (const offer of offers.filter((one) => isBargain(one, game))) settle(offer, game);
  const missing = OFFERS - offers.filter(({ seller }) => seller === MERCHANT).length;
  for (let i = 0; i < missing; i++) bringGoods(game);
}

/** The most that they pay. */
export const bargainPrice = (item, data) => Math.floor(worthOf(item, data) * item.count * BUYS_FOR);

function isBargain({ item, price, seller, awaitsReview, since }, { data, clock }) {
  const isWanted = seller !== MERCHANT && !awaitsReview && clock() - since >= BUYS_AFTER_MS;
  return isWanted && price <= bargainPrice(item, data);
}

function bringGoods(game) {
  const { data, store, random } = game;
  const kinds = data.items.filter(({ i_canAuction, i_price }) => i_canAuction && i_price > 0);
  const kind = kinds[Math.floor(random() * kinds.length)];
  const item = { rNo: store.nextNo(), no: kind.i_no, count: 1 };
  if (kind.i_isBundle) item.count += Math.floor(random() * LARGEST_STACK);
  else if (kind.i_type === 'EQUIP' && random() < 0.3) item.enchant = 1 + Math.floor(random() * 5);
  const factor = random() > 1 - GREED ? 15 : 0.8 + random() * 0.8;
  const price = Math.ceil(worthOf(item, data) * item.count * factor * (1 + (item.enchant ?? 0) / 4));
  putUp(item, price, MERCHANT, game, (2 + random() * 22) * HOUR_MS);
}

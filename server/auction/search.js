import { offersOnSale } from './offers.js';

const PAGE = 20;
const ALL_JOBS = -1;
const ANY_ENCHANT = -1;

const CONDITIONS = ['useJob', 'part', 'type', 'minLv', 'maxLv', 'text', 'grade', 'enchant', 'orderType', 'order'];

/** What a search for a type finds besides it: clients have no search of its own for what is used up in the bag. */
const ALSO = { ETC: 'CONSUME' };

/** The columns by which lists are sorted, as clients number them. */
const COLUMNS = [
  ({ item }, { data }) => data.item(item.no).i_name,
  ({ item }) => item.count,
  ({ price }) => price,
  ({ endsAt }) => endsAt,
];
const compare = (a, b) => (typeof a === 'string' ? a.localeCompare(b) : a - b);

/** `order` is 1 for the smallest first. */
export function sortOffers(offers, { orderType, order }, game) {
  const valueOf = COLUMNS.find((_, i) => i === orderType) ?? COLUMNS.at(-1);
  const sign = order === 1 ? 1 : -1;
  return [...offers].sort(
    (a, b) => sign * compare(valueOf(a, game), valueOf(b, game)) || a.item.rNo - b.item.rNo,
  );
}

/** Empty texts, and a list without a grade, want all. */
function matches({ item }, { useJob, part, type, minLv, maxLv, text, grade, enchant }, { data }) {
  const kind = data.item(item.no);
  return (
    (useJob === ALL_JOBS || [0, useJob].includes(kind.i_useJob)) &&
    (!part || kind.i_part === part) &&
    (!type || [type, ALSO[type]].includes(kind.i_type)) &&
    !(kind.i_reqLevel < minLv || kind.i_reqLevel > maxLv) &&
    (!grade || grade.includes(`|${item.grade ?? kind.i_grade}|`)) &&
    !(enchant > ANY_ENCHANT && (item.enchant ?? 0) !== enchant) &&
    kind.i_name.toLowerCase().includes(String(text ?? '').trim().toLowerCase())
  );
}

/**
 * A page of what is on sale. `limit` is where it ends, counted in offers: 20, 40 and so on. The market changes while
 * somebody reads, so the page after the last one holds what this player has not been sent yet, however the order has
 * moved. Who asks for any other page, as after a lost connection, gets all up to there anew.
 */
export function searchOffers(player, { limit, ...filter }, game) {
  const terms = JSON.stringify(CONDITIONS.map((key) => filter[key]));
  const last = player.search;
  const isNext = last?.terms === terms && limit === last.limit + PAGE;
  const known = new Set(isNext ? last.sent : []);
  const found = offersOnSale(game).filter((offer) => !known.has(offer.item.rNo) && matches(offer, filter, game));
  const page = sortOffers(found, filter, game).slice(0, isNext ? PAGE : limit);
  player.search = { terms, limit, sent: [...known, ...page.map(({ item }) => item.rNo)] };
  return page;
}

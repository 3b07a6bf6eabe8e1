import { kindRecord } from '../goods/items.js';
import { addTexts, Refusal } from '../refusal.js';

addTexts({
  dealOver: { kr: '이미 끝난 거래예요.', en: 'This deal is over.' },
  dealNotReady: { kr: '아직 거래 조건을 채우지 못했어요.', en: 'You have not met the terms of this deal yet.' },
});

const MINUTE = 60;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;
const WINDOW = 3 * DAY;
const PRICES = { seal: ['dv_seal', 'SEAL'], diamond: ['dv_cost', 'DIAMOND'] };
const UNITS = { kr: ['일', '시간', '분'], en: ['d', 'h', 'm'] };

const clearsOf = ({ achievements }) => achievements?.ever.deeds.clear ?? 0;

/** The open deal of a character's chain, since when, and after how many clears. Whoever is late begins anew. */
function chainOf(character, now) {
  const { devilDeals: chain } = character;
  return chain && now < chain.since + WINDOW * 1000 ? chain : { phase: 1, since: now, clears: clearsOf(character) };
}

const clearsSince = (chain, character) => clearsOf(character) - chain.clears;

function describeTime(seconds, language) {
  const [days, hours, minutes] = UNITS[language];
  return seconds >= DAY
    ? `${Math.floor(seconds / DAY)}${days} ${Math.floor((seconds % DAY) / HOUR)}${hours}`
    : `${Math.floor(seconds / HOUR)}${hours} ${Math.floor((seconds % HOUR) / MINUTE)}${minutes}`;
}

/** Whoever looks at the first deal for the first time has opened it. */
export function dealList(goods, now) {
  const { character, data } = goods;
  const chain = (character.devilDeals = chainOf(character, now));
  const time = Math.ceil((chain.since - now) / 1000) + WINDOW;
  return data.devilDeals.map(({ itemNo, count, ...deal }) => {
    const isOpen = deal.dv_no === chain.phase;
    const clears = isOpen ? clearsSince(chain, character) : 0;
    return {
      ...deal,
      ...{ isOpen: isOpen ? 1 : 0, isTimeValid: isOpen ? 1 : 0, isCntValid: clears >= deal.dv_clear_cnt ? 1 : 0 },
      ...{ clear_cnt: clears, time: isOpen ? time : 0, remainTime: isOpen ? describeTime(time, data.language) : '' },
      rewardInfo: kindRecord(data.item(itemNo), { i_cnt: count }),
    };
  });
}

const findReady = (character, now, { devilDeals }) => {
  const chain = chainOf(character, now);
  const deal = devilDeals.find(({ dv_no }) => dv_no === chain.phase);
  return deal && clearsSince(chain, character) >= deal.dv_clear_cnt ? deal : undefined;
};

/** How many deals wait to be closed. */
export const readyDeals = ({ character }, { clock, data }) => (findReady(character, clock(), data) ? 1 : 0);

/** Closes the open deal and opens the next one. */
export function closeDeal(goods, { phaseNo, type }, now) {
  const { character, data } = goods;
  if (!Object.hasOwn(PRICES, type)) throw new Refusal('badRequest');
  if (phaseNo !== chainOf(character, now).phase) throw new Refusal('dealOver');
  const deal = findReady(character, now, data);
  if (!deal) throw new Refusal('dealNotReady');
  const [price, currency] = PRICES[type];
  goods.pay(deal[price], currency);
  goods.add(deal.itemNo, deal.count);
  character.devilDeals = { phase: phaseNo + 1, since: now, clears: clearsOf(character) };
}

import { worthOf } from '../goods/items.js';
import { deliver, GOLD_POUCH } from '../post/mail.js';
import { BUILDING, effectOf } from '../village/structures.js';

const MEDALS = ['gold', 'silver', 'bronze', 'bronze', 'bronze'];

/** What a place earns: a medal's items, or those of the first bracket that reaches down to it. */
export function prizesFor(place, reward, { rankRewards }) {
  const bracket = Object.keys(reward).find((key) => Number(key) >= place);
  const numbers = reward[MEDALS[place - 1] ?? bracket] ?? [];
  return numbers.map((no) => rankRewards.find(({ reward_no }) => reward_no === no));
}

/**
 * Sends everybody on an event's ranking what the place has earned. Each row names its `people`, `{account, character}`.
 */
export function awardPrizes(event, ranked, game) {
  const { reward } = game.data.events[event];
  ranked.forEach(({ people }, i) => {
    const prizes = prizesFor(i + 1, reward, game.data);
    const won = { event, place: i + 1 };
    for (const { account, character } of people) if (!character.isInvented) sendPrizes(account, prizes, won, game);
  });
}

/** The Hall of Honor adds its part of their worth, in gold. */
function sendPrizes(account, prizes, won, game) {
  const { data } = game;
  for (const { itemNo, count } of prizes) deliver(game, account, { text: 'prize', won, itemNo, count });
  const worth = prizes.reduce((sum, { itemNo, count }) => sum + worthOf({ no: itemNo }, data) * count, 0);
  const extra = Math.round((worth * effectOf(account, BUILDING.records, data)) / 100);
  if (extra > 0) deliver(game, account, { text: 'hall', itemNo: GOLD_POUCH, count: extra });
}

/**
 * Calls `finish` once with a period that is over, also when the server was off as it ended. `name` is where the state
 * remembers the one that runs; null is none.
 */
export function atEndOf(name, period, { store }, finish) {
  const before = store.data[name] ?? null;
  if (before === period) return;
  store.data[name] = period;
  if (before !== null) finish(before);
}

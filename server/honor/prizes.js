import { deliver } from '../post/mail.js';

const MEDALS = ['gold', 'silver', 'bronze', 'bronze', 'bronze'];

/** What a place earns: a medal's items, or those of the first bracket that reaches down to it. */
export function prizesFor(place, reward, { rankRewards }) {
  const bracket = Object.keys(reward).find((key) => Number(key) >= place);
  const numbers = reward[MEDALS[place - 1] ?? bracket] ?? [];
  return numbers.map((no) => rankRewards.find(({ reward_no }) => reward_no === no));
}

/** Sends everybody on a ranking what the place has earned. Each row names its `people`, `{account, character}`. */
export function awardPrizes(ranked, reward, game) {
  ranked.forEach(({ people }, i) => {
    for (const { itemNo, count } of prizesFor(i + 1, reward, game.data))
      for (const { account, character } of people)
        if (!character.isInvented) deliver(game, account, { itemNo, count });
  });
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

import { everybody } from '../accounts.js';
import { addTexts, Refusal } from '../refusal.js';
import { characterForClient } from './characters.js';

addTexts({
  ownRating: { kr: '자기 캐릭터는 평가할 수 없어요.', en: 'You cannot rate your own characters.' },
});

/** Whoever has just begun can't judge others yet. */
const RATER_LEVEL = 5;
const MAX_RATE = 5;
const SHOWN_BEST = 3;

/** What the accounts of other players have given a character: their numbers and 1 to 5 stars. */
const ratesOf = ({ ratings = {} }) => Object.values(ratings);

function average(character) {
  const rates = ratesOf(character);
  return rates.length ? rates.reduce((sum, rate) => sum + rate, 0) / rates.length : 0;
}

const isOwn = (target, account) => account.characters.includes(target);

/** A character's rating as another player, or its own, sees it. */
export function ratingFor(target, { account, character }) {
  return {
    targetRate: average(target),
    targetVoteCount: ratesOf(target).length,
    myRate: target.ratings?.[account.no] ?? 0,
    isMycharacter: isOwn(target, account) ? 1 : 0,
    isVaild: character.level >= RATER_LEVEL ? 1 : 0,
  };
}

/** An account has one vote for a character; a later one takes its place. */
export function rateCharacter(target, rate, { account, character }) {
  if (isOwn(target, account)) throw new Refusal('ownRating');
  if (character.level < RATER_LEVEL) throw new Refusal('lowLevel');
  if (!Number.isInteger(rate) || rate < 1 || rate > MAX_RATE) throw new Refusal('badRequest');
  target.ratings = { ...target.ratings, [account.no]: rate };
}

/** The best of a job; of equals the one that more players have rated. */
export function bestRated(jobNo, { data, store }) {
  return everybody(store)
    .filter(({ character }) => character.job === jobNo && ratesOf(character).length > 0)
    .sort(
      (a, b) =>
        average(b.character) - average(a.character) || ratesOf(b.character).length - ratesOf(a.character).length,
    )
    .slice(0, SHOWN_BEST)
    .map(({ account, character }) => ({
      ...characterForClient(character, account, data),
      rateAvg: average(character),
      count: ratesOf(character).length,
    }));
}

/** What the invented people of the guilds think of each other. */
export function rateInvented({ data: { accounts } }) {
  const invented = accounts.filter(({ characters }) => characters.some(({ isInvented }) => isInvented));
  for (const account of invented) {
    const [character] = account.characters;
    const raters = invented.filter((other) => other !== account && (other.no + character.no) % 4 < 2);
    const starsFrom = ({ no }) => Math.min(MAX_RATE, 3 + ((no * 7 + character.no) % (2 + (character.no % 3))));
    character.ratings = Object.fromEntries(raters.map((rater) => [rater.no, starsFrom(rater)]));
  }
}

import { everybody } from '../accounts.js';
import { weekNumber, weekStart } from '../calendar.js';
import { inventedPoints } from './invented.js';

const KEPT_WEEKS = 2;
/** Invented characters come to the altar from this level on. */
const ALTAR_LEVEL = 15;
const ALTAR_VICTORIES = 14;
const A_VICTORY = 74;

/** Honor counts for the character for good, and for the ranking of its week. */
export function earnHonor(character, points, now) {
  const week = weekNumber(now);
  character.honorPoint = (character.honorPoint ?? 0) + points;
  const weeks = { ...character.honorWeeks, [week]: (character.honorWeeks?.[week] ?? 0) + points };
  character.honorWeeks = Object.fromEntries(Object.entries(weeks).filter(([no]) => Number(no) > week - KEPT_WEEKS));
}

function honorIn(week, character, now) {
  if (!character.isInvented) return character.honorWeeks?.[week] ?? 0;
  if (character.level < ALTAR_LEVEL) return 0;
  const [start, end] = [weekStart(week), weekStart(week + 1)];
  return inventedPoints(character, { start, end, most: ALTAR_VICTORIES, worth: A_VICTORY }, now);
}

/** Everybody who has earned honor in a week, from the first place on. */
export function rankHonor(week, game) {
  return everybody(game.store)
    .map((person) => ({ ...person, people: [person], points: honorIn(week, person.character, game.clock()) }))
    .filter(({ points }) => points > 0)
    .sort((a, b) => b.points - a.points);
}

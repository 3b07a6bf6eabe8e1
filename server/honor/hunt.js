import { everybody } from '../accounts.js';
import { eventAt, eventInfo, spanOf } from './events.js';
import { inventedPoints } from './invented.js';

const HUNT_VICTORIES = 25;
const A_VICTORY = 4;

/** The hunt of the first days of each week, in which everybody gathers what bosses drop. */
export const huntInfo = (game) => eventInfo(game.data.events.hunt, game);

export function addCatch({ character }, points, { clock, data }) {
  const { no, isRunning } = eventAt(clock(), data.events.hunt);
  if (!isRunning) return;
  const before = character.hunt?.no === no ? character.hunt.points : 0;
  character.hunt = { no, points: before + points };
}

function catchOf(character, no, { clock, data }) {
  if (!character.isInvented) return character.hunt?.no === no ? character.hunt.points : 0;
  const hunted = { ...spanOf(no, data.events.hunt), most: HUNT_VICTORIES, worth: A_VICTORY };
  return inventedPoints(character, hunted, clock());
}

/** From the first place on: by the catch of a hunt or, without its number, by experience. */
export function rankHunters(no, game) {
  const people = everybody(game.store);
  if (no === null) return people.sort((a, b) => b.character.exp - a.character.exp);
  return people
    .map((person) => ({ ...person, people: [person], points: catchOf(person.character, no, game) }))
    .filter(({ points }) => points > 0)
    .sort((a, b) => b.points - a.points);
}

/** The hunt that runs, or null. */
export function currentHunt({ clock, data }) {
  const { no, isRunning } = eventAt(clock(), data.events.hunt);
  return isRunning ? no : null;
}

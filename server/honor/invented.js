import { everybody } from '../accounts.js';

// What the invented characters achieve, so that a lone player finds company on every ranking. It follows from their
// numbers and the time alone, and grows while a week or an event goes on.

/** A number from 0 up to 1 that is always the same for the same numbers. */
export const diceFor = (...numbers) =>
  numbers.reduce((sum, number) => (sum * 7919 + number * 104729 + 13) % 1000003, 17) / 1000003;

export const inventedPeople = ({ store }) => everybody(store).filter(({ character }) => character.isInvented);

/**
 * What one of them has gathered since `start`: the keenest wins `most` battles by `end`, and each brings about `worth`.
 */
export function inventedPoints({ no }, { start, end, most, worth }, now) {
  const passed = Math.min(1, Math.max(0, (now - start) / (end - start)));
  const won = Math.floor(diceFor(no, Math.floor(start / 1000) % 100003) * most * passed);
  return won * worth + (won > 0 ? Math.floor((diceFor(no, won) * worth) / 2) : 0);
}

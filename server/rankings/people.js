/** Every character with its account. */
export const everybody = ({ accounts }) =>
  accounts.all.flatMap((account) => account.characters.map((character) => ({ account, character })));

// What the invented characters achieve, so that a lone player finds company on every ranking. It follows from their
// numbers and the time alone, and grows while a week or an event goes on.

/** A number from 0 up to 1 that is always the same for the same numbers. */
export const diceFor = (...numbers) =>
  numbers.reduce((sum, number) => (sum * 7919 + number * 104729 + 13) % 1000003, 17) / 1000003;

export const inventedPeople = (game) => everybody(game).filter(({ character }) => character.isInvented);

/** How many battles one of them has won since `start`, of `most` that the keenest wins by `end`. */
export function inventedVictories({ no }, { start, end, most }, now) {
  const passed = Math.min(1, Math.max(0, (now - start) / (end - start)));
  return Math.floor(diceFor(no, Math.floor(start / 1000) % 100003) * most * passed);
}

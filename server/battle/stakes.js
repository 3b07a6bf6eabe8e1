import { everybody } from '../accounts.js';
import { MAX_FATIGUE } from '../characterInfo/characters.js';
import { returnTicket } from '../dungeonLobby/tickets.js';
import { putLetter } from '../post/mail.js';

/*
 * What a running battle has cost a character stands in its `stake`: `{ fatigue, itemNo, isTicket }`. It goes with the
 * end of the battle, so that who still has one when the server starts has lost the battle by the restart.
 */

export function addToStake(character, cost) {
  character.stake = { ...character.stake, ...cost };
}

export function tire(character, { fatigue }) {
  character.fatigue = Math.max(0, character.fatigue - fatigue);
  addToStake(character, { fatigue });
}

export function rest(character, { fatigue = 0 }) {
  character.fatigue = Math.min(MAX_FATIGUE, character.fatigue + fatigue);
}

/** At the start of the server. */
export function returnStakes(store, now) {
  for (const { account, character } of everybody(store)) {
    if (!character.stake) continue;
    const { itemNo, isTicket } = character.stake;
    rest(character, character.stake);
    delete character.stake;
    if (itemNo) putLetter(account, { itemNo, count: 1 }, store);
    if (isTicket) returnTicket(character, now);
  }
}

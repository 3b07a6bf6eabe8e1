import { everybody } from '../accounts.js';
import { MAX_FATIGUE } from '../characterInfo/characters.js';
import { returnTicket } from '../dungeonLobby/tickets.js';
import { putLetter } from '../post/mail.js';

/*
 * What a running battle has cost a character stands in its `stake`: `{ fatigue, itemNo, isTicket }`. It is gone once the
 * battle is over for the character, so that whoever still has one at the start of the server has lost the battle by that.
 */

export function addToStake(character, cost) {
  character.stake = { ...character.stake, ...cost };
}

export function tire(character, { fatigue }) {
  character.fatigue = Math.max(0, character.fatigue - fatigue);
  addToStake(character, { fatigue });
}

/** At the start of the server. */
export function returnStakes(store, now) {
  for (const { account, character } of everybody(store)) {
    if (!character.stake) continue;
    const { fatigue = 0, itemNo, isTicket } = character.stake;
    delete character.stake;
    character.fatigue = Math.min(MAX_FATIGUE, character.fatigue + fatigue);
    if (itemNo) putLetter(account, { itemNo, count: 1 }, store);
    if (isTicket) returnTicket(character, now);
  }
}

import { clockText } from '../calendar.js';

const MAX_TICKETS = 5;
const CHARGE_MS = 30 * 60 * 1000;

/** `arenaTickets` is how many there were, and since when the next one charges. */
function charge(character, now) {
  const { count, since } = character.arenaTickets ?? { count: MAX_TICKETS, since: now };
  const charged = Math.min(Math.max(0, MAX_TICKETS - count), Math.floor((now - since) / CHARGE_MS));
  const isFull = count + charged >= MAX_TICKETS;
  return { count: count + charged, since: isFull ? now : since + charged * CHARGE_MS };
}

export const ticketsOf = (character, now) => charge(character, now).count;

/** When the next ticket comes. */
export const chargeTime = (character, now) => clockText(charge(character, now).since + CHARGE_MS);

export function spendTicket(character, now) {
  const { count, since } = charge(character, now);
  character.arenaTickets = { count: count - 1, since };
}

export function returnTicket(character, now) {
  const { count, since } = charge(character, now);
  character.arenaTickets = { count: Math.min(MAX_TICKETS, count + 1), since };
}

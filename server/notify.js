/** Sends what tells of a change, once it is saved. */
export const tell = (player, message, { store }) => store.afterSave(() => player.send(message));

/**
 * Shows a message in the game wherever the player is: to one account, or to everybody when it is null.
 * `message` makes it for a player, whose region has a language of its own.
 */
export function notify(game, account, message) {
  for (const player of game.players) {
    if (!player.account || (account && player.account !== account)) continue;
    tell(player, { mKey: 'notification', result: 1, ...message(player) }, game);
  }
}

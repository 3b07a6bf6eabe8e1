/**
 * Shows a message in the game wherever the player is: to one account, or to everybody when it is null.
 * `message` makes it for a player, whose region has a language of its own.
 */
export function notify({ players }, account, message) {
  for (const player of players) {
    if (!player.account || (account && player.account !== account)) continue;
    player.send({ mKey: 'notification', result: 1, ...message(player) });
  }
}

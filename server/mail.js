import { notify } from './notify.js';
import { textFor } from './refusal.js';

/** A letter is `{ itemNo, count }` and what else its sender wants to know again. */
export function putLetter(account, letter, store) {
  (account.mail ??= []).push({ no: store.nextNo(), ...letter });
}

/** Tells the player as well, whose client counts the new letter by itself. */
export function deliver(game, account, letter) {
  putLetter(account, letter, game.store);
  game.store.save();
  notify(game, account, ({ language }) => ({ sKey: 'newPost', addPost: 1, msg: textFor('newMail', language) }));
}

export const unreadMail = (account) => (account.mail ?? []).filter((letter) => !letter.isRead).length;

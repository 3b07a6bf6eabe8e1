import { encipher } from './cipher.js';
import { Goods } from './goods/Goods.js';

/** The client looks for this reply before it deciphers. */
const SENT_PLAIN = 'updateSocketForReconnect';

/** One connection: who plays there, and what has come in. */
export class Player {
  account = null;
  character = null;
  unread = '';

  constructor(socket, game) {
    Object.assign(this, { socket, game, language: game.language, data: game.data });
  }

  sendText(text) {
    this.socket.send(text);
  }

  send(message) {
    const { cipherKey } = this.game;
    const text = JSON.stringify(message);
    this.sendText(cipherKey && message.sKey !== SENT_PLAIN ? encipher(text, cipherKey) : text);
  }

  /** What the character of this request owns. */
  get goods() {
    return new Goods(this, this.game);
  }
}

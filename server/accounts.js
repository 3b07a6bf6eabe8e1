import { createHash, createHmac, randomBytes, scrypt, timingSafeEqual } from 'node:crypto';
import { promisify } from 'node:util';

import { addTexts, Refusal } from './refusal.js';

addTexts({
  wrongLogin: { kr: '아이디 또는 비밀번호가 올바르지 않아요.', en: 'Wrong ID or password.' },
  badAccountForm: { kr: '입력한 내용을 다시 확인해 주세요.', en: 'Please check what you entered.' },
  idTaken: { kr: '이미 사용 중인 아이디예요.', en: 'This ID is already taken.' },
  badSignature: {
    kr: '로그인 정보가 만료되었어요. 다시 로그인해 주세요.',
    en: 'Your login has expired. Please log in again.',
  },
  noCharacter: { kr: '존재하지 않는 캐릭터예요.', en: 'There is no such character.' },
});

const hashPassword = promisify(scrypt);
const SIGNATURE_LIFE_MS = 10 * 60 * 1000;
const START_GOLD = 5000;
const START_DIAMONDS = 300;
const START_SLOTS = 3;

/** Every character with its account. */
export const everybody = ({ data }) =>
  data.accounts.flatMap((account) => account.characters.map((character) => ({ account, character })));

/**
 * The account server's half (who somebody is) and the game server's half (who may play).
 * The first vouches for an account with a signature that the second checks.
 */
export class Accounts {
  constructor(store, platformSalt) {
    this.store = store;
    this.platformSalt = platformSalt;
  }

  get all() {
    return this.store.data.accounts;
  }

  async register({ id, password, email }) {
    if (
      !/^[A-Za-z0-9]{4,20}$/.test(id) ||
      !/^[A-Za-z0-9]{6,20}$/.test(password) ||
      !/^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(email)
    ) {
      throw new Refusal('badAccountForm');
    }
    const salt = randomBytes(16);
    const hash = await hashPassword(password, salt, 32);
    if (this.#find(id)) throw new Refusal('idTaken');
    return this.#add({ id, email, salt: salt.toString('hex'), hash: hash.toString('hex') });
  }

  async logIn({ id, password }) {
    const account = this.#find(id);
    const hash = await hashPassword(password, Buffer.from(account?.salt ?? '00', 'hex'), 32);
    if (!account?.hash || !timingSafeEqual(hash, Buffer.from(account.hash, 'hex'))) throw new Refusal('wrongLogin');
    return account;
  }

  /** A login that the platform has vouched for; the first one makes the account. */
  logInFromPlatform({ type, user, auth }) {
    const expected = createHash('md5')
      .update(this.platformSalt + user)
      .digest('hex');
    if (!['F', 'G', 'K'].includes(type) || !user || !sameText(auth, expected)) throw new Refusal('wrongLogin');
    const platform = `${type}:${user}`;
    return (
      this.all.find((account) => account.platform === platform) ??
      this.#add({ id: `${type}_${this.store.data.lastNo + 1}`, platform })
    );
  }

  /** A player without an account elsewhere: only the device that keeps the login gets back in. */
  enterAsGuest() {
    return this.#renewToken(this.#add({ id: `guest-${this.store.data.lastNo + 1}`, isGuest: true }));
  }

  /** What the account server hands the client, for it to show to the game server. */
  vouchFor(account) {
    const at = `${Date.now() + SIGNATURE_LIFE_MS}`;
    return { id: account.id, an: account.no, at, sig: this.#sign(account.id, account.no, at) };
  }

  /** Game-server login with the account server's signature: any earlier login of the account ends. */
  enterWithSignature({ id, an, at, sig }) {
    if (!sameText(sig, this.#sign(id, an, at)) || !(Number(at) > Date.now())) throw new Refusal('badSignature');
    return this.#renewToken(this.all.find((one) => one.no === Number(an)));
  }

  /** The account of a login kept on a device, or undefined when it is no longer valid. */
  findByToken(token) {
    return this.all.find((account) => account.token && sameText(token, account.token));
  }

  #renewToken(account) {
    account.token = randomBytes(24).toString('hex');
    return account;
  }

  #find(id) {
    return this.all.find((account) => account.id.toLowerCase() === id.toLowerCase());
  }

  #add(fields) {
    const account = {
      no: this.store.nextNo(),
      ...fields,
      code: randomBytes(4).toString('hex').toUpperCase(),
      gold: START_GOLD,
      diamond: START_DIAMONDS,
      slots: START_SLOTS,
      characters: [],
    };
    this.store.change(() => this.all.push(account));
    return account;
  }

  #sign(...fields) {
    return createHmac('sha256', this.store.data.settings.signingKey).update(fields.join('\n')).digest('hex');
  }
}

export function sameText(one, other) {
  const [a, b] = [Buffer.from(String(one)), Buffer.from(String(other))];
  return a.length === b.length && timingSafeEqual(a, b);
}

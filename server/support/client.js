import { io } from 'socket.io-client';

import { cipherKey, decipher, encipher } from '../cipher.js';

/** Talks to the server as the game does. */
export class Client {
  constructor({ port }) {
    this.address = `http://127.0.0.1:${port}`;
    this.messages = [];
    this.waiting = [];
  }

  async post(path, body = '') {
    const response = await fetch(this.address + path, { method: 'POST', body });
    return JSON.parse(await response.text());
  }

  form(path, fields) {
    return this.post(path, new URLSearchParams(fields).toString());
  }

  control(path, params = {}) {
    return this.post(`/test/${path}`, JSON.stringify(params));
  }

  async checkVersion() {
    const reply = await this.post('/auth/checkVersion', '{"deviceType":"GOOGLE"}');
    this.key = reply.key && cipherKey(reply.key);
    return reply;
  }

  /** Each value enciphered; numbers stand without quotes. */
  async gameLogin(fields) {
    const members = Object.entries(fields).map(([name, value]) => {
      const text = this.key ? encipher(String(value), this.key) : String(value);
      return `"${name}":${typeof value === 'number' ? text : JSON.stringify(text)}`;
    });
    const reply = await this.post('/auth/login', `{${members.join(',')}}`);
    if (reply.result === 1) this.login = reply;
    return reply;
  }

  /** Registers an account and goes on as far as the character selection. */
  async enter(id) {
    await this.checkVersion();
    const {
      id: userId,
      an,
      at,
      sig,
    } = await this.form('/join/register.xq', { ji: id, jp: 'secret1', em: `${id}@example.com`, gi: 'RVK', la: 'kr' });
    await this.gameLogin({
      isKakao: 0,
      id: userId,
      an,
      at,
      sig,
      deviceType: 'android',
      deviceVersion: '1.0.0',
      pushKey: '',
      deviceKey: 'test',
    });
    await this.connect();
    return this.request('common', 'enterGame', { st: this.login.st });
  }

  connect() {
    this.socket = io(this.address, { transports: ['websocket'], reconnection: false, forceNew: true });
    this.socket.on('message', (text) => {
      this.lastText = text;
      const message = JSON.parse(text.startsWith('{') ? text : decipher(text, this.key));
      const index = this.waiting.findIndex((waiter) => waiter.matches(message));
      if (index < 0) this.messages.push(message);
      else this.waiting.splice(index, 1)[0].resolve(message);
    });
    return new Promise((resolve, reject) => this.socket.once('connect', resolve).once('connect_error', reject));
  }

  receive(sKey) {
    const matches = (message) => message.sKey === sKey;
    const index = this.messages.findIndex(matches);
    if (index >= 0) return Promise.resolve(this.messages.splice(index, 1)[0]);
    return new Promise((resolve) => this.waiting.push({ matches, resolve }));
  }

  /** All messages of a name that have come so far. */
  take(sKey) {
    const taken = this.messages.filter((message) => message.sKey === sKey);
    this.messages = this.messages.filter((message) => message.sKey !== sKey);
    return taken;
  }

  /** `cNo` is the character who asks, once the test has set it. */
  send(request) {
    this.socket.send(`${JSON.stringify({ userNo: this.login?.userNo, cNo: this.cNo, ...request }, null, 3)}\n#E#`);
  }

  request(mKey, sKey, params = {}, replyKey = sKey) {
    this.send({ mKey, sKey, ...params });
    return this.receive(replyKey);
  }

  closed() {
    return new Promise((resolve) => this.socket.once('disconnect', resolve));
  }

  close() {
    this.socket?.disconnect();
  }
}

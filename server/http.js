import { unescape } from 'node:querystring';

import { decipher } from './cipher.js';
import { controlRoutes } from './control.js';
import { page } from './pages.js';
import { isFlat } from './params.js';
import { Refusal, textFor } from './refusal.js';
import { confirmOrder, registerOrder } from './shop/purchases.js';

const MAX_BODY = 64 * 1024;
/** Names of the app stores; each has its own patch number in the reply, all the same here. */
const MARKETS = ['GOOGLE', 'TSTORE', 'NSTORE'];

const vouched = (game, account) => ({ rs: 0, ...game.accounts.vouchFor(account) });

/** Form pages of the account server: "rs" 0 is success. */
const ACCOUNT_PAGES = {
  '/join/register.xq': async ({ ji = '', jp = '', em = '' }, game) =>
    vouched(game, await game.accounts.register({ id: ji, password: jp, email: em })),
  '/login/logging_process.xq': async ({ id = '', pw = '' }, game) =>
    vouched(game, await game.accounts.logIn({ id, password: pw })),
  '/login/logging_process_etc.xq': (form, game) => vouched(game, game.accounts.logInFromPlatform(form)),
};

/** A new guest, a fresh login from the account server, or the login kept on the device. */
function findPlayer(params, accounts) {
  if (Number(params.isGuest) === 1) return accounts.enterAsGuest();
  if (params.sig) return accounts.enterWithSignature(params);
  const account = accounts.findByToken(params.st);
  return account?.no === Number(params.userNo) ? account : null;
}

/** Requests to the game server: "result" 1 is success. */
const GAME_REQUESTS = {
  '/auth/checkVersion': (params, { options, messageKey }) => ({
    result: 1,
    reqVersion: options.appVersion ?? '1.0.0',
    newVersion: options.appVersion ?? '1.0.0',
    serverCheckInfo: '',
    ...(messageKey && { key: messageKey }),
  }),

  '/auth/login': (params, { accounts }) => {
    const account = findPlayer(params, accounts);
    if (!account) return { result: -1 };
    if (params.pushKey) account.push ??= { notice: true, postBox: true };
    return {
      result: 1,
      userNo: account.no,
      userId: account.id,
      userCode: account.code,
      st: account.token,
      notice: Boolean(account.push?.notice),
      postBox: Boolean(account.push?.postBox),
      isGuest: Boolean(account.isGuest),
    };
  },

  '/getData/patchVer': (params, { address, data, resources }) => ({
    result: 1,
    patchVer: {
      ...Object.fromEntries(MARKETS.map((market) => [market, resources.patchVersion])),
      defaultData: data.version(address),
    },
  }),

  '/getData/defaultData': (params, { address, data }) => data.document(address),

  '/inapppurchase/setPurchase': registerOrder,
  '/inapppurchase/buyCashItem': confirmOrder,
};

/** The notice page of each server region, and the list of the maker's other games. */
const notices = (params, { address, data }) => ({
  stat: 1,
  notice: data.notices.title,
  banner: address + data.notices.titleBanner,
  banner_link: `${address}/`,
});
const MAKER_PAGES = {
  '/rvk_notice.php': notices,
  '/rvk_notice_us.php': notices,
  '/rvk_notice_test.php': notices,
  '/app/game_list.php': ({ lang }, { address, data }) =>
    (data.partnerGames[lang] ?? data.partnerGames.en).map((game) => ({
      ...game,
      img: `${address}/pictures/game${game.no}.png`,
      url: `${address}/community.php`,
    })),
};

/** All that the game enciphers. Whom it asks otherwise may not know the message key, and could read nothing. */
const ENCIPHERED = ['/auth/login', '/inapppurchase/setPurchase', '/inapppurchase/buyCashItem'];

/** Files by address; what the pattern's groups hold is passed on. */
const FILES = [
  [/^\/resource\/resource_(\d+)\.zip$/, 'application/zip', (game, number) => game.resources.patch(Number(number))],
  [/^\/resource\/chapter_(\d+)\.zip$/, 'application/zip', (game, number) => game.resources.chapter(Number(number))],
  [/^\/pictures\/(\w+)\.png$/, 'image/png', (game, name) => game.resources.picture(name)],
  [/^\/rvk\/kakaoLink\.jpg$/, 'image/png', (game) => game.resources.picture(`dragon_${game.language}`)],
  [
    /^\/(?:(policy|privacy|refund|community)\.php)?$/,
    'text/html; charset=utf-8',
    (game, name) => page(name ?? 'home', game.language),
  ],
];

export function createHttpHandler(game) {
  return async (request, response) => {
    const [path] = request.url.split('?');
    const send = (type, body, { status = 200, cut } = {}) => {
      response.writeHead(status, { 'Content-Type': type, 'Content-Length': Buffer.byteLength(body) });
      if (cut === undefined) return response.end(body);
      response.write(Buffer.from(body).subarray(0, cut), () => response.destroy());
    };
    const answer = (reply, type, write) =>
      game.faults.answer(path, reply, {
        send: (message, fault) => send(type, write(message), fault),
        sendText: (text) => send(type, text),
        drop: () => response.destroy(),
      });

    try {
      const file = request.method === 'GET' && findFile(path, game);
      if (file) return answer(file, file.type, ({ body }) => body);
      const isControl = game.options.control && Object.hasOwn(controlRoutes, path);
      const body = request.method === 'POST' ? await readBody(request, isControl ? Infinity : MAX_BODY) : '';
      if (body === null) return send('text/plain', 'too long\n', { status: 413 });
      if (!isControl && !ENCIPHERED.includes(path) && isEnciphered(body, game.cipherKey))
        return send('text/plain', 'enciphered\n', { status: 400 });
      const reply = request.method === 'POST' && (await handle(path, body, game));
      game.log(`${request.method} ${path} ${reply ? (reply.result ?? reply.rs ?? 'ok') : 'not found'}`);
      if (reply) return answer(reply, 'application/json; charset=utf-8', JSON.stringify);
      send('text/plain', 'not found\n', { status: 404 });
    } catch (error) {
      console.error(error);
      if (!response.headersSent) send('text/plain', 'failed\n', { status: 500 });
    }
  };
}

function findFile(path, game) {
  for (const [pattern, type, read] of FILES) {
    const match = pattern.exec(path);
    const body = match && read(game, match[1]);
    if (body) return { type, body };
  }
  return null;
}

async function handle(path, body, game) {
  const find = (routes) => (Object.hasOwn(routes, path) ? routes[path] : null);
  if (game.options.control && find(controlRoutes)) {
    const reply = game.store.change(() => controlRoutes[path](JSON.parse(body || '{}'), game));
    return { result: 1, ...reply };
  }
  const form = () => Object.fromEntries(new URLSearchParams(body));
  try {
    if (find(ACCOUNT_PAGES)) return await ACCOUNT_PAGES[path](form(), game);
    if (find(GAME_REQUESTS))
      return game.store.change(() => GAME_REQUESTS[path](parseParams(body, game.cipherKey), game));
    return find(MAKER_PAGES)?.(form(), game);
  } catch (error) {
    if (!(error instanceof Refusal)) throw error;
    const msg = textFor(error.textName, game.language);
    return find(ACCOUNT_PAGES) ? { rs: 1, msg } : { ...error.details, result: 0, msg };
  }
}

/** Whether any value of a form or of JSON is. */
const isEnciphered = (body, key) =>
  Boolean(key) && (unescape(body).match(/[\w+/]{38,}={0,2}/g) ?? []).some((text) => decipher(text, key) !== null);

/** JSON whose values may be enciphered; an enciphered number stands in it without quotes. */
function parseParams(body, key) {
  let params;
  try {
    params = JSON.parse(body || '{}');
  } catch {
    try {
      params = JSON.parse(body.replace(/:([A-Za-z0-9+/]+={0,2})(?=[,}])/g, ':"$1"'));
    } catch {
      throw new Refusal('badRequest');
    }
  }
  if (!isFlat(params)) throw new Refusal('badRequest');
  const plain = (value) => (key && typeof value === 'string' ? (decipher(value, key) ?? value) : value);
  return Object.fromEntries(Object.entries(params).map(([name, value]) => [name, plain(value)]));
}

async function readBody(request, limit) {
  let body = '';
  request.setEncoding('utf8');
  for await (const piece of request) {
    body += piece;
    if (body.length > limit) return null;
  }
  return body;
}

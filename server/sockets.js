import { Server } from 'socket.io';

import achievement from './achievement/requests.js';
import auction from './auction/requests.js';
import battle from './battle/requests.js';
import battleCommon from './battleCommon/requests.js';
import bingo from './bingo/requests.js';
import characterInfo from './characterInfo/requests.js';
import characterSelect from './characterSelect/requests.js';
import common from './common/requests.js';
import dungeonLobby from './dungeonLobby/requests.js';
import enchant from './enchant/requests.js';
import fring from './fring/requests.js';
import gamble from './gamble/requests.js';
import { setPlaying } from './guild/people.js';
import guild from './guild/requests.js';
import honor from './honor/requests.js';
import item from './item/requests.js';
import { isFlat, isPlain } from './params.js';
import { Player } from './Player.js';
import post from './post/requests.js';
import { Refusal, textFor } from './refusal.js';
import shop from './shop/requests.js';
import storage from './storage/requests.js';
import village from './village/requests.js';

/** By the "mKey" of a request; each has one function for every "sKey". */
export const MODULES = {
  achievement,
  auction,
  battle,
  battleCommon,
  bingo,
  characterInfo,
  characterSelect,
  common,
  dungeonLobby,
  enchant,
  fring,
  gamble,
  guild,
  honor,
  item,
  post,
  shop,
  storage,
  village,
};
const END = '#E#';
const MAX_REQUEST = 64 * 1024;
/** These come many times a second. Battles save by themselves what little they change. */
const IN_BATTLE = ['bfb', 'rud'];
/** Those that only show something, and what others see at once. */
const LOOKS = /(List|Info)$|^(chatMsg|exitBattleRoom)$/;
/** Answers a request and saves what it has changed. No looks are refused for a full disk. */
export const keep = (sKey, act, store) => (LOOKS.test(sKey) ? store.look(act) : store.change(act));
/** These bring the login token themselves. */
const BEFORE_ENTERING = ['enterGame', 'updateSocketForReconnect'];
/** All others say for which character they ask. */
const WITHOUT_CHARACTER = [
  ...BEFORE_ENTERING,
  ...['getUserCharacters', 'createCharacter', 'removeCharacter', 'addCharacterSlot', 'getCharacterDetail'],
  ...['getNoticeList', 'recommenderWrite', 'getBadgeInfo', 'getCashShopInfo', 'getPackageDealInfo', 'getDummyData'],
  ...IN_BATTLE,
];
/** No request nests its values deeper; an answer that repeats such a one could not be written. */
const MAX_DEPTH = 20;
/** The one message that comes without a module. */
const RELAY = 'bfb';
/** All others bring plain values and lists of them. */
const WITH_OBJECTS = [RELAY, 'battleDataLoading'];

export function openSockets(listener, game) {
  const io = new Server(listener, { maxHttpBufferSize: MAX_REQUEST });
  io.on('connection', (socket) => {
    const player = new Player(socket, game);
    game.players.add(player);
    socket.on('message', (text) => receive(player, text, game));
    socket.on('disconnect', () => {
      game.players.delete(player);
      game.store.tryToChange(() => setPlaying(player, null, game));
      game.battles.disconnect(player);
      game.rooms.disconnect(player);
    });
  });
  return io;
}

/** One text is normally one request; several in one, or one in pieces, work as well. */
function receive(player, text, game) {
  if (typeof text !== 'string') return;
  const requests = (player.unread + text).split(END);
  player.unread = requests.pop();
  if (player.unread.length > MAX_REQUEST) player.socket.disconnect(true);
  for (const request of requests) answer(player, request, game);
}

const isDeep = (value, depth = MAX_DEPTH) =>
  value !== null &&
  typeof value === 'object' &&
  (depth === 0 || Object.values(value).some((one) => isDeep(one, depth - 1)));

const isMember = (value) => isPlain(value) || (Array.isArray(value) && isFlat(value));

/** Null when the text is no request. */
function read(text) {
  try {
    const params = JSON.parse(text);
    return isDeep(params) ? null : params;
  } catch {
    return null;
  }
}

function answer(player, text, game) {
  const params = read(text);
  const { sKey, mKey = sKey === RELAY ? 'battleCommon' : undefined } = params ?? {};
  let reply;
  try {
    const act = () => handle(player, mKey, sKey, params, game);
    reply = IN_BATTLE.includes(sKey) ? act() : keep(sKey, act, game.store);
  } catch (error) {
    if (!(error instanceof Refusal)) console.error(error);
    reply = { result: 0, msg: textFor(error.textName ?? 'badRequest', game.language), ...error.details };
  }
  const name = [mKey, sKey].map((key) => (typeof key === 'string' && /^\w{1,40}$/.test(key) ? key : '?')).join('/');
  game.log(`${player.account?.id ?? '-'} ${name} ${reply ? (reply.result ?? 1) : 'pushed'}`);
  game.faults.answer(sKey, reply && { mKey, sKey, result: 1, ...reply }, {
    send: (message) => player.send(message),
    sendText: (message) => player.sendText(message),
    drop: () => player.socket.disconnect(true),
  });
}

function handle(player, mKey, sKey, params, game) {
  if (typeof mKey !== 'string' || typeof sKey !== 'string') throw new Refusal('badRequest');
  if (!WITH_OBJECTS.includes(sKey) && !Object.values(params).every(isMember)) throw new Refusal('badRequest');
  const handler = Object.hasOwn(MODULES, mKey) && Object.hasOwn(MODULES[mKey], sKey) && MODULES[mKey][sKey];
  if (!handler) throw new Refusal('unknownRequest');
  if (!player.account && !BEFORE_ENTERING.includes(sKey)) throw new Refusal('notEntered');
  player.character = player.account?.characters.find((character) => character.no === params.cNo) ?? null;
  if (!player.character && !WITHOUT_CHARACTER.includes(sKey)) throw new Refusal('notEntered');
  return handler(player, params, game);
}

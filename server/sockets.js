import { Server } from 'socket.io';

import { setPlaying } from './guildPeople.js';
import { isFlat, isPlain } from './params.js';
import { Player } from './Player.js';
import { Refusal, textFor } from './refusal.js';
import achievement from './requests/achievement.js';
import auction from './requests/auction.js';
import battle from './requests/battle.js';
import battleCommon from './requests/battleCommon.js';
import battleResults from './requests/battleResults.js';
import bingo from './requests/bingo.js';
import characterInfo from './requests/characterInfo.js';
import characterSelect from './requests/characterSelect.js';
import common from './requests/common.js';
import dungeonLobby from './requests/dungeonLobby.js';
import enchant from './requests/enchant.js';
import fring from './requests/fring.js';
import gamble from './requests/gamble.js';
import guild from './requests/guild.js';
import honor from './requests/honor.js';
import item from './requests/item.js';
import post from './requests/post.js';
import shop from './requests/shop.js';
import storage from './requests/storage.js';
import village from './requests/village.js';

export const MODULES = {
  achievement,
  auction,
  battle,
  battleCommon,
  bingo,
  characterInfo,
  characterSelect,
  common,
  dungeonLobby: { ...dungeonLobby, ...battleResults },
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
/** These bring the login token themselves. */
const BEFORE_ENTERING = ['enterGame', 'updateSocketForReconnect'];
/** All others say for which character they ask. */
const WITHOUT_CHARACTER = [
  ...BEFORE_ENTERING,
  ...['getUserCharacters', 'createCharacter', 'removeCharacter', 'addCharacterSlot', 'getCharacterDetail'],
  ...['getNoticeList', 'recommenderWrite', 'getBadgeInfo', 'getCashShopInfo', 'getPackageDealInfo', 'getDummyData'],
  ...['bfb', 'rud'],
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
      setPlaying(player, null, game);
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
    reply = handle(player, mKey, sKey, params, game);
    player.keepGoods();
  } catch (error) {
    player.rollBackGoods();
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

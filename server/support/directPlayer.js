import assert from 'node:assert/strict';

import { Battles } from '../battle/Battles.js';
import { newCharacter } from '../characterInfo/characters.js';
import { Rooms } from '../dungeonLobby/Rooms.js';
import { GameData } from '../gameData.js';
import { Player } from '../Player.js';
import { Refusal } from '../refusal.js';
import { keep } from '../sockets.js';
import { Store } from '../store.js';
import { KEYS, read } from './gameSources.js';

/** A game without connections, for tests of what requests do; its clock stands still at `now`. `file` keeps its state. */
export function createGame({ now = 0, file } = {}) {
  const store = new Store(file);
  const data = new GameData('en', store);
  const game = { store, data, now, language: 'en', options: {}, players: [], random: () => 0.5 };
  game.clock = () => game.now;
  game.battles = new Battles(store, game);
  game.rooms = new Rooms(game);
  return Object.assign(game, { accounts: { all: store.data.accounts } });
}

/** A character with its first skill, 1000 gold and 100 diamonds. */
export function createPlayer(game, name, { job = 1, skills = { 5: 1 } } = {}) {
  const character = newCharacter({ no: game.store.nextNo(), slotNo: 1, name, job, skills });
  const account = { no: game.store.nextNo(), gold: 1000, diamond: 100, characters: [character] };
  game.store.data.accounts.push(account);
  return Object.assign(new Player(null, game), { account, character });
}

/** The requests that the game tries with late and lost answers; the others belong to a battle. */
export const TRIED = ['Answer', 'Entry']
  .flatMap((name) => [...read(`tests/road/${name}RoadTest.cpp`).matchAll(/\{(KEY_\w+), /g)])
  .map(([, name]) => KEYS.get(name));
const OUTSIDE = ['quickEnterRoom', 'checkQuickRoom', 'dungeonClear'];
/** What an account has beside its possessions: who it is, what it has seen and done, and what waits for it. */
const OTHER = ['token', 'push', 'mail', 'bingo', 'recommender', 'achievements', 'devilDeals', 'unborn', 'seenAt'];
const possessions = (account) =>
  JSON.stringify(account, (key, value) => (OTHER.includes(key) || value?.length === 0 ? undefined : value));

/** A request as the connection answers it: what is refused has changed nothing. The result of that is its name. */
export function ask(player, handler, params = {}) {
  const { game } = player;
  // What the test itself has changed stays.
  game.store.save();
  const before = possessions(player.account);
  try {
    const reply = keep(handler.name, () => handler(player, params, game), game.store);
    const isKnown = [...TRIED, ...OUTSIDE].includes(handler.name) || possessions(player.account) === before;
    assert.ok(isKnown, `${handler.name} changes what a player owns and is missing in tests/road/AnswerRoadTest.cpp`);
    return reply;
  } catch (error) {
    if (!(error instanceof Refusal)) throw error;
    return error.textName;
  }
}

import { readFileSync } from 'node:fs';
import http from 'node:http';
import https from 'node:https';

import { Accounts } from './accounts.js';
import { tendMarket } from './auction/merchants.js';
import { Battles } from './battle/Battles.js';
import { Calendar } from './calendar.js';
import { returnStakes } from './battle/stakes.js';
import { closeUnsaved } from './battleCommon/requests.js';
import { cipherKey } from './cipher.js';
import { Faults } from './control.js';
import { Rooms } from './dungeonLobby/Rooms.js';
import { announceReturns } from './fring/adventures.js';
import { GameData } from './gameData.js';
import { GuildLife } from './guild/life.js';
import { awardRankings } from './honor/awards.js';
import { createHttpHandler } from './http.js';
import { lockFile } from './lock.js';
import { migrate } from './migration.js';
import { Resources } from './resources.js';
import { openSockets } from './sockets.js';
import { Store } from './store.js';

/** The game's own settings: where it looks for its servers, and the salt that both sides know. */
export const deployment = JSON.parse(readFileSync(new URL('../data/config/deployment.json', import.meta.url), 'utf8'));

/** Of the regions that players choose from: Korea and US-East. */
const LANGUAGES = ['kr', 'en'];

/**
 * Starts the whole server; `close()` of the result ends it. Options are those of main.js, with lists for the regions.
 * Each region has a port and a language of its own; accounts and everything else are the same in all.
 */
export async function startServer(options) {
  const lock = options.state ? await lockFile(options.state) : null;
  try {
    const { regions, close } = await openGame(options);
    // Players who are sent away are still saved.
    return { regions, close: () => close().finally(() => lock?.close()) };
  } catch (error) {
    lock?.close();
    throw error;
  }
}

async function openGame({ ports = [], addresses = [], ...options }) {
  const store = new Store(options.state);
  const data = LANGUAGES.map((language) => new GameData(language, store));
  migrate(store, data[0]);
  const game = {
    options,
    store,
    accounts: new Accounts(store, deployment.platformLoginSalt),
    resources: new Resources(options.download, store, data[0]),
    battles: new Battles(store, options),
    clock: options.clock ?? Date.now,
    random: options.random ?? Math.random,
    faults: new Faults(),
    players: new Set(),
    messageKey: options.plain ? '' : store.data.settings.messageKey,
    log: options.quiet ? () => {} : (...words) => console.log(...words),
  };
  game.rooms = new Rooms({ ...game, data: data[0] });
  game.cipherKey = game.messageKey && cipherKey(game.messageKey);
  // It starts without room on the disk, too.
  store.look(() => returnStakes(store, game.clock()));

  const regions = await Promise.all(
    LANGUAGES.map((language, i) => openRegion({ ...game, language, data: data[i], address: addresses[i] }, ports[i])),
  );
  const native = { ...game, data: data[0], language: LANGUAGES[0] };
  const calendar = new Calendar(native);
  const guildLife = new GuildLife(native);
  const timer = setInterval(() => {
    calendar.check();
    for (const act of [
      () => guildLife.check(),
      () => awardRankings(native),
      () => tendMarket(native),
      () => announceReturns(game),
    ])
      store.tryToChange(act);
    closeUnsaved(game);
    game.rooms.tick();
  }, 1000);
  const battleTimer = setInterval(() => game.battles.tick(), 50);
  const close = () => {
    clearInterval(timer);
    clearInterval(battleTimer);
    return Promise.all(regions.map((region) => region.close()));
  };
  return { regions, close };
}

async function openRegion(game, wantedPort = 0) {
  const [cert, key] = game.options.tls?.split(',').map((file) => readFileSync(file)) ?? [];
  const handler = createHttpHandler(game);
  const listener = cert ? https.createServer({ cert, key }, handler) : http.createServer(handler);
  const sockets = openSockets(listener, game);

  await new Promise((resolve, reject) => {
    listener.once('error', reject);
    listener.listen(wantedPort, game.options.host ?? '127.0.0.1', resolve);
  });
  const { port } = listener.address();
  game.address ??= `${cert ? 'https' : 'http'}://127.0.0.1:${port}`;

  return {
    port,
    address: game.address,
    close: () =>
      new Promise((resolve) => {
        listener.closeAllConnections();
        sockets.close(resolve);
      }),
  };
}

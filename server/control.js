import { characterForClient, newCharacter } from './characterInfo/characters.js';
import { KINDS } from './dungeonLobby/kinds.js';
import { structureList } from './village/structures.js';

/**
 * Makes answers go wrong on purpose, for tests. A fault names the request it waits for (an HTTP path or an
 * "sKey") and how often it strikes; README.md lists what it may do.
 */
export class Faults {
  #waiting = [];
  #held = [];

  add(fault) {
    this.#waiting.push({ times: 1, ...fault });
  }

  clear() {
    this.#waiting = [];
  }

  /** Sends what was held back, and tells how much it was. */
  release() {
    const held = this.#held.splice(0);
    for (const act of held) act();
    return { released: held.length };
  }

  /** Sends `reply`, or what a waiting fault makes of it. */
  answer(name, reply, { send, sendText, drop }) {
    const fault = this.#take(name);
    if (!fault) return void (reply && send(reply));
    const act = () => {
      if (fault.drop) drop();
      else if (fault.silent) return;
      else if (fault.text !== undefined) sendText(fault.text);
      else if (reply) for (let i = 0; i < (fault.double ? 2 : 1); i++) send({ ...reply, ...fault.reply }, fault);
    };
    if (fault.held) this.#held.push(act);
    else setTimeout(act, fault.delay ?? 0);
  }

  #take(name) {
    const index = this.#waiting.findIndex((fault) => fault.on === name);
    if (index < 0) return null;
    const fault = this.#waiting[index];
    if (--fault.times <= 0) this.#waiting.splice(index, 1);
    return fault;
  }
}

/** Addresses under /test/, open only with --control. What they return is the answer. */
export const controlRoutes = {
  '/test/fault': (params, game) => game.faults.add(params),
  '/test/clear': (params, game) => game.faults.clear(),
  '/test/release': (params, game) => game.faults.release(),
  '/test/push': (params, game) => {
    for (const player of game.players) {
      if (params.text !== undefined) player.sendText(params.text);
      else for (let i = 0; i < (params.times ?? 1); i++) player.send(params.message);
    }
  },
  /** A device's folder has all patches then, whose number is the answer. */
  '/test/install': ({ folder }, { resources }) => {
    resources.install(folder);
    return { version: resources.patchVersion };
  },
  /** For who reads the state file. */
  '/test/state': (params, game) => game.store.writeWhole(),
  '/test/drop': (params, game) => game.players.forEach((player) => player.socket.disconnect(true)),
  /** What the next login would tell of an account and its first character, and the room that it sits in. */
  '/test/player': ({ id }, { accounts, data, rooms }) => {
    const account = accounts.all.find((one) => one.id === id);
    const { gold, diamond, seal = 0 } = account;
    return {
      ...{ gold, diamond, seal, structureList: structureList(account, data) },
      ...{ character: characterForClient(account.characters[0], account, data), roomNo: rooms.find(account)?.room.no ?? 0 },
    };
  },
  /** Puts a record into one of the state file's lists, in place of the one of that number. */
  '/test/record': ({ list, record }, { store }) => {
    const noOf = ({ no, item }) => no ?? item.rNo;
    store.data[list] = [...(store.data[list] ?? []).filter((one) => noOf(one) !== noOf(record)), record];
  },
  /** A battle of a dungeon's number with the accounts' first characters, or with those of the given numbers. */
  '/test/battle': ({ ids, characters = [], dungeon = 1, tutorial = false, kind = 'normal' }, game) => {
    const fighters = ids.map((id) => {
      const account = game.accounts.all.find((one) => one.id === id);
      const character = account.characters.find((one) => characters.includes(one.no)) ?? account.characters[0];
      return { account, character, player: [...game.players].find((player) => player.account === account) };
    });
    const teams = kind === 'arena' ? game.rooms.drawTeams({ members: fighters, kind: KINDS.arena }) : { fighters };
    const options = { dungeonNo: dungeon, data: game.data, isTutorial: tutorial, kind: KINDS[kind] };
    game.battles.create({ ...options, ...teams });
  },
  /** Sets members of a character as the state file has them. */
  '/test/character': ({ no, ...fields }, game) => {
    const characters = game.accounts.all.flatMap((account) => account.characters);
    Object.assign(
      characters.find((character) => character.no === no),
      fields,
    );
  },
  /** Sets members of an account; its characters begin with nothing but what is said of them. */
  '/test/account': ({ id, characters, ...fields }, game) => {
    const account = game.accounts.all.find((one) => one.id === id);
    Object.assign(account, fields);
    if (characters) account.characters = characters.map((character) => ({ ...newCharacter({}), ...character }));
  },
};

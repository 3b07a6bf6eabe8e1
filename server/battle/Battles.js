import { hotTimeAt } from '../calendar.js';
import { addTexts, Refusal } from '../refusal.js';
import { Battle } from './Battle.js';
import { moveCompanions } from './companions.js';
import { roomInfo } from './entry.js';
import { die } from './health.js';
import { giveRewards } from './rewards.js';
import { rest, tire } from './stakes.js';
import { isAlive } from './units.js';

addTexts({
  noBattle: { kr: '참여 중인 전투가 없어요.', en: 'You are not in a battle.' },
});

/** A battle that everybody has left by losing the connection waits this long for somebody to return. */
const EMPTY_MS = 10 * 60 * 1000;
const KEPT_RESULTS = 100;
/** The dungeon of every character's first battle. */
const TUTORIAL = 17;

/** All battles that run, who is in which, and the results that can still be asked for. */
export class Battles {
  #members = new Map(); // by account
  #results = new Map(); // by clear number
  unsaved = new Set(); // players who wait for the end of theirs
  #returning = new Map(); // by account: the member who comes back from a battle that is over

  constructor(store, { clock = Date.now, random = Math.random, maps } = {}) {
    Object.assign(this, { store, clock, random, maps });
  }

  /** Whoever was in another battle leaves it. */
  create({ dungeonNo, isTutorial = false, ...options }) {
    const { data, fighters } = options;
    const dungeon = data.dungeon(isTutorial ? TUTORIAL : dungeonNo);
    fighters.filter(({ isAi }) => !isAi).forEach(({ account }) => this.leave(account));
    const { clock, random, maps, store } = this;
    const battle = new Battle({ no: store.nextNo(), dungeon, isTutorial, ...options, clock, random, maps });
    const players = battle.members.filter((member) => !member.isAi);
    for (const { character } of players) tire(character, battle);
    store.save();
    for (const member of players) this.#members.set(member.account, member);
    return battle;
  }

  /** Somebody comes into a running battle; the others see the character at once. */
  join(battle, fighter) {
    tire(fighter.character, battle);
    this.store.save();
    const member = battle.addMember(fighter);
    member.isReentry = true;
    this.#members.set(member.account, member);
    battle.introduce(member.unit);
  }

  /** The account's place in a running battle, or null. */
  find(account) {
    const member = this.#members.get(account);
    if (!member) return null;
    if (member.battle.present.length > 0) member.battle.emptySince = null;
    else if (this.clock() - (member.battle.emptySince ?? this.clock()) > EMPTY_MS) return this.#forget(member.battle);
    return member;
  }

  get(player) {
    const member = player.account && this.find(player.account);
    if (!member || member.player !== player) throw new Refusal('noBattle');
    return member;
  }

  #forget(battle) {
    for (const { account, character } of battle.members) {
      if (this.#members.get(account)?.battle !== battle) continue;
      this.#members.delete(account);
      delete character.stake;
    }
    return null;
  }

  /** Twenty times a second, so that companions walk without a halt at each cell. */
  tick() {
    const battles = new Set([...this.#members.values()].map(({ battle }) => battle));
    for (const battle of battles) if (!battle.result) moveCompanions(battle);
  }

  /** Out of the battle for good. The character falls, or the foes would go on chasing what nobody leads. */
  leave(account) {
    const member = this.#members.get(account);
    if (!member) return null;
    this.#members.delete(account);
    delete member.character.stake;
    Object.assign(member, { isEscaped: true, player: null, revivalCount: -1 });
    if (isAlive(member.unit)) die(member.battle, member.unit);
    member.battle.flush();
    this.#part(member, 'exitBattleEscapeAlert');
    return member;
  }

  /** Who gives up the entry gets the fatigue back; who runs from a battle does not. */
  giveUp(account, isPenalty = false) {
    const member = this.leave(account);
    if (member && !isPenalty && !member.hasFought && !member.battle.result) rest(member.character, member.battle);
    return member;
  }

  /** The connection is lost; the place in the battle stays. */
  disconnect(player) {
    const member = player.account && this.#members.get(player.account);
    if (member?.player === player) this.#part(member, 'battleDisconnectAlert');
  }

  /** The battle goes on without the member, and with another owner when it was that. */
  #part(member, sKey) {
    const { battle } = member;
    member.player = null;
    member.vote = 0;
    battle.countVotes();
    if (battle.present.length === 0) battle.emptySince = this.clock();
    else if (battle.owner === member) battle.owner = battle.present.find((one) => one.isRunning) ?? battle.present[0];
    battle.push(({ data }) => ({ sKey, roomInfo: roomInfo(battle, data) }));
    battle.flush();
  }

  /**
   * The first who reports the end closes the battle for all; the result is the server's own, and `count` gets it for
   * whatever else it counts. A battle whose result can't be saved is still open.
   */
  finish(battle, count = () => {}) {
    if (!battle.result) {
      const { clock, store } = this;
      for (const { character, isAi, isEscaped } of battle.members) if (!isAi && !isEscaped) delete character.stake;
      const result = giveRewards(battle, store.nextNo(), store, hotTimeAt(clock(), battle.data)?.type);
      count(result);
      store.save();
      battle.result = result;
      this.#results.set(result.clearNo, result);
      if (this.#results.size > KEPT_RESULTS) this.#results.delete(this.#results.keys().next().value);
    }
    return battle.result;
  }

  /** After the end: the next entry of the game brings the character back to the village. */
  sendHome(member) {
    this.#members.delete(member.account);
    delete member.character.stake;
    member.player = null;
    this.#returning.set(member.account, member);
  }

  returning(account) {
    return this.#returning.get(account) ?? null;
  }

  arrive(account) {
    this.#returning.delete(account);
  }

  /** A result, for those who were there. */
  result(clearNo, account) {
    const result = this.#results.get(clearNo);
    const entry = result?.entries.find((one) => one.member.account === account);
    if (!entry) throw new Refusal('noBattle');
    return { result, entry };
  }
}

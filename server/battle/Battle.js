import { TERRAINS } from '../drawMap.js';
import { textFor } from '../refusal.js';
import { endOverdueBuffs } from './buffs.js';
import { characterDetail, monsterDetail } from './entry.js';
import { Ground } from './Ground.js';
import { quickSlots } from './items.js';
import { Pace } from './Pace.js';
import { countOverdue } from './revival.js';
import { votesToSurrender } from './rules.js';
import { layTerrain } from './tiles.js';
import { characterUnit, isAlive, monsterUnit, nameOf, opponentUnit } from './units.js';

const SLOTS = 5;
const FIRST_MONSTER = 101;
const SPRINGS = [11, 12];
const KINDS = ['a', 'b', 'c', 'd'];
/** How much of a silence counts as time of the battle, since apps that sleep stop their clocks. */
const MAX_SILENCE_MS = 3000;
/** The owner's clock may be so far behind ours: it starts later, and its reports take their time. */
const CLOCK_SLACK_MS = 10000;
const TIME_LIMIT = 3595000; // the clients' hour, and a little patience

/**
 * One battle: the party, the monsters, the ground, and what the party must be told.
 * All times are milliseconds since it was made.
 */
export class Battle {
  clock;
  #startedAt;
  #items = [];
  #heardAt = 0;
  #playedMs = 0;

  members = [];
  monsters = new Map(); // and an arena's opponents
  opponents = [];
  tiles = new Map();
  lastTileNo = 0;
  clearTime = 0;
  eventPoints = 0;
  isCleared = false;
  isSurrendered = false;
  regeneration = new Pace(1000);

  /**
   * `fighters` is a list of {account, character, player}, the player null while not connected, and `opponents` one of
   * {account, character} for an arena. `kind` says whether it is an altar's, an arena's or a challenge's battle.
   */
  constructor({ no, dungeon, data, fighters, opponents = [], isTutorial = false, kind = {}, ...environment }) {
    const { clock = Date.now, random = Math.random, maps } = environment;
    Object.assign(this, { no, dungeon, data, isTutorial, kind, random });
    this.clock = clock;
    this.#startedAt = clock();
    this.ground = new Ground(dungeon.d_imgNo, maps);
    fighters.slice(0, SLOTS).forEach((fighter) => this.addMember(fighter));
    this.owner = this.members[0];
    if (kind.isArena) this.#addOpponents(opponents);
    else this.#addMonsters();
    this.#items = [];
  }

  /** What it costs each member in stamina. */
  get fatigue() {
    return this.isTutorial || this.kind.isAltar || this.kind.isArena ? 0 : this.dungeon.d_reqFatigue;
  }

  get now() {
    return this.clock() - this.#startedAt;
  }

  get hasRoom() {
    return this.members.length < SLOTS;
  }

  /** `isAi` is for those whom the server plays. */
  addMember({ account, character, player = null, isAi = false }) {
    const slot = this.members.length;
    const unit = characterUnit(slot, character, this.data);
    const member = {
      battle: this,
      slot,
      account,
      character,
      player,
      isAi,
      unit,
      items: quickSlots(character),
      vote: 0,
      deaths: 0,
      paidRevivals: 0,
      revivalCount: -1,
      countedAt: 0,
      hasDetail: false, // was sent it, and hears of all that happens since
      isLoaded: false, // has read the whole detail
      isRunning: false, // has the battle on its screen
      hasFought: false, // has ever had it there
      isEscaped: false,
    };
    this.members.push(member);
    this.ground.place(unit, this.startCell(slot));
    return member;
  }

  /** They stand where a dungeon has its first monsters. */
  #addOpponents(opponents) {
    const { a: near, b: far } = this.ground.places;
    this.opponents = opponents.map((opponent, i) => {
      const unit = opponentUnit(SLOTS + i, opponent.character, this.data);
      this.monsters.set(unit.no, unit);
      unit.start = [...near, ...far][i];
      this.ground.place(unit, unit.start);
      return { ...opponent, unit, slot: unit.no, isAi: true, revivalCount: -1 };
    });
  }

  #addMonsters() {
    const { d_boss: bossNo, d_monsters: numbers } = this.dungeon;
    this.boss = this.#addMonster(bossNo, bossNo, this.ground.places.B[0]);
    if (this.isTutorial) return;
    const kinds = numbers.filter((no) => no !== bossNo);
    let no = FIRST_MONSTER;
    KINDS.forEach((letter, i) => {
      for (const cell of this.ground.places[letter] ?? []) this.#addMonster(no++, kinds[i % kinds.length], cell);
    });
    for (const [sign, no] of Object.entries(TERRAINS)) {
      const cells = this.ground.places[sign];
      if (!cells) continue;
      const kinds = no > 0 ? [no] : SPRINGS;
      kinds.forEach((kind, i) => layTerrain(this, kind, cells.filter((_, at) => at % kinds.length === i)));
    }
  }

  #addMonster(no, kind, cell) {
    const unit = monsterUnit(no, this.data.monster(kind), this.dungeon);
    this.monsters.set(no, unit);
    this.ground.place(unit, cell);
    unit.start = { ...cell };
    return unit;
  }

  /** A boss calls monsters of its dungeon to its side. */
  summon(boss, count) {
    const kinds = this.dungeon.d_monsters.filter((no) => no !== this.dungeon.d_boss);
    const reach = (boss.size >> 1) + 2;
    const corners = [1, -1].flatMap((x) => [1, -1].map((y) => ({ x: boss.x + x * reach, y: boss.y + y * reach })));
    const free = corners.filter((cell) => this.ground.isFree(cell));
    for (const [i, cell] of free.slice(0, count).entries()) {
      const unit = this.#addMonster(Math.max(...this.monsters.keys()) + 1, kinds[i % kinds.length], cell);
      unit.isSummon = true;
      this.introduce(unit);
    }
  }

  /** Somebody comes into the running battle. */
  introduce(unit) {
    for (const member of this.present) if (member.unit !== unit) this.#show(unit, member);
  }

  #show(unit, member) {
    const { data } = member.player;
    if (unit.type === 'M') {
      const monsterData = { [unit.no]: monsterDetail(this, unit, data) };
      this.send({ type: '42', monsterData }, { only: member });
    } else {
      const userData = { [unit.no]: characterDetail(this, this.members[unit.no], data) };
      member.player.send({ mKey: 'battle', result: 1, sKey: 'addQuickUser', userData });
    }
  }

  startCell(slot) {
    return this.ground.places[slot + 1][0];
  }

  /** An arena's opponent is both "C", since it is a character, and "M", since it is played like a monster. */
  unit(type, no) {
    return (type === 'C' && no < SLOTS ? this.members[no]?.unit : this.monsters.get(no)) ?? null;
  }

  units() {
    return [...this.members.map((member) => member.unit), ...this.monsters.values()];
  }

  get foesAreDead() {
    return [...this.monsters.values()].every((unit) => !isAlive(unit));
  }

  get present() {
    return this.members.filter((member) => member.player);
  }

  /** Puts an item into the next batch: for everybody, `only` one member, or everybody `except` one. */
  send(item, { only, except } = {}) {
    const bType = only ? 'O' : except ? 'W' : 'A';
    const bValue = (only ?? except)?.account.no;
    this.#items.push({ to: { only, except }, item: { ...item, bType, ...(bValue !== undefined && { bValue }) } });
  }

  /** Sends what has gathered while one message was handled. */
  flush() {
    const items = this.#items;
    this.#items = [];
    for (const member of this.present) {
      if (!member.hasDetail) continue;
      const mq = items
        .filter(({ to }) => to.except !== member && (!to.only || to.only === member))
        .map(({ item }) => item);
      if (mq.length > 0) member.player.send({ mKey: 'battleCommon', sKey: 'bfb', result: 1, mq });
    }
  }

  /** A message of the room itself, to everybody but one; `message` makes it for a player. */
  push(message, except = null) {
    for (const member of this.present)
      if (member !== except) member.player.send({ mKey: 'battle', result: 1, ...message(member.player) });
  }

  /** Tells a player why nothing happened. */
  refuse(member, textName) {
    const msg = textFor(textName, member.player?.language ?? 'kr');
    this.send({ type: '26', ...nameOf(member.unit), msgType: 'errorAlert', msg }, { only: member });
    return false;
  }

  /** Moves a unit, or takes it off the field without a cell. */
  place(unit, cell) {
    const updateData = this.ground.place(unit, cell);
    if (updateData.oldPoints.length + updateData.newPoints.length > 0) this.send({ type: '2', result: 1, updateData });
  }

  /** For a character whose client believes it to be where it cannot be. */
  putBack(unit) {
    if (unit.type !== 'C') return;
    this.send({ type: '36', ...nameOf(unit), x: unit.x, y: unit.y, valueType: 'sync', valueNo: 0 });
  }

  /** Called with each message from the party. Nobody gets a better time by keeping silent about it. */
  hear() {
    if (!this.isOver) this.#playedMs += Math.min(this.now - this.#heardAt, MAX_SILENCE_MS);
    this.#heardAt = this.now;
    this.clearTime = Math.max(this.clearTime, this.#playedMs - CLOCK_SLACK_MS);
  }

  makeOwner(member) {
    this.owner = member;
    this.send({ type: '37', slotNo: member.slot });
  }

  /** What the owner's client should have done, had it not fallen silent. */
  catchUp() {
    endOverdueBuffs(this);
    countOverdue(this);
  }

  /** Once enough votes were in, the clients have closed the battle, whatever becomes of the votes. */
  countVotes() {
    const present = this.present;
    const votes = present.filter((member) => member.vote).length;
    this.isSurrendered ||= votes > 0 && votes >= votesToSurrender(present.length);
  }

  /** For a client that has missed votes, or miscounted them. */
  showVotes(only) {
    for (const { unit, vote } of this.members)
      this.send({ type: '17', ...nameOf(unit), surren: this.isSurrendered || vote ? 1 : 0 }, { only });
  }

  /** In an arena, a team that lies on the ground has lost; everywhere else it waits to get up again. */
  get isDefeated() {
    return Boolean(this.kind.isArena) && !this.members.some((member) => !member.isEscaped && isAlive(member.unit));
  }

  get isOver() {
    return this.isCleared || this.isDefeated || this.isSurrendered || this.now >= TIME_LIMIT;
  }

  get outcome() {
    if (this.isDefeated) return 'FAIL';
    if (this.isCleared) return 'CLEAR';
    return this.isSurrendered ? 'GIVEUP' : 'FAIL';
  }
}

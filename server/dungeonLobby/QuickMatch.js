import { Refusal } from '../refusal.js';
import { KINDS } from './kinds.js';
import { STATE } from './Room.js';

/** Clients ask again every two seconds; who has not is no longer there. */
const PATIENCE_MS = 3000;
const FULL_PARTY = 5;
/** From this attempt on two are enough, and from this one on nobody waits any longer. */
const SMALL_PARTY_FROM = 3;
const ALONE_FROM = 5;

/** Brings players together who only want to fight: in a running battle, or in a new one. */
export class QuickMatch {
  #seekers = new Map(); // by account: {player, character, params, at}

  constructor({ rooms, battles, clock }) {
    Object.assign(this, { rooms, battles, clock });
  }

  /** One attempt. What comes of it is told later. */
  seek(player, params) {
    const { account, character } = player;
    this.rooms.check(player, { kind: KINDS.normal, dungeonNo: params.dNo });
    this.#seekers.set(account, { player, account, character, params, at: this.clock() });
    const room = this.#openBattle(account, params);
    if (room) this.#ask(room, account);
    else this.#gather(params);
  }

  /** Out of the search, or only that of a connection. */
  forget(account, player = this.#seekers.get(account)?.player) {
    if (this.#seekers.get(account)?.player === player) this.#seekers.delete(account);
  }

  #isHere({ at, player }) {
    return this.clock() - at <= PATIENCE_MS && player.socket.connected;
  }

  /** The battle's owner knows whether it is too late to come. */
  #ask(room, account) {
    room.battle.owner.player.send({
      ...{ mKey: 'battle', sKey: 'checkQuickRoom', result: 1 },
      ...{ roomNo: room.no, targetUserNo: account.no },
    });
  }

  #openBattle(account, { channelNo, dNo }) {
    return this.rooms
      .inChannel(channelNo)
      .find((room) => room.kind === KINDS.normal && room.isQuick && room.dungeonNo === dNo && isOpen(room, account));
  }

  /** The answer of a battle's owner: 1 lets the player in. */
  answer(owner, { result, roomNo, targetUserNo }) {
    const seeker = [...this.#seekers.values()].find(({ account }) => account.no === targetUserNo);
    const room = this.rooms.get(roomNo);
    if (!seeker || !this.#isHere(seeker) || room.battle?.owner.player !== owner) return;
    if (result === 1 && isOpen(room, seeker.account)) this.#join(seeker, room);
    else this.#gather(seeker.params);
  }

  #join(seeker, room) {
    const { player, account } = seeker;
    this.#seekers.delete(account);
    const member = this.rooms.seat(player, room, seeker);
    member.state = STATE.away;
    try {
      this.battles.join(room.battle, member);
    } catch (error) {
      if (!(error instanceof Refusal)) throw error;
      // That is no matter of the owner, who has answered; the player goes on searching.
      this.rooms.leave(account);
      return;
    }
    player.send({ mKey: 'dungeonLobby', sKey: 'joinedQuickRoom', result: 1 });
  }

  /** A new battle for those who want the same, as soon as they are enough for the one who has asked longest. */
  #gather({ channelNo, dNo }) {
    for (const [account, seeker] of this.#seekers) if (!this.#isHere(seeker)) this.#seekers.delete(account);
    const party = [...this.#seekers.values()]
      .filter(({ params }) => params.channelNo === channelNo && params.dNo === dNo)
      .slice(0, FULL_PARTY);
    const attempts = Math.max(...party.map(({ params }) => params.reqCnt));
    const needed = attempts >= ALONE_FROM ? 1 : attempts >= SMALL_PARTY_FROM ? 2 : FULL_PARTY;
    if (party.length < needed) return;

    for (const { account } of party) this.#seekers.delete(account);
    const [first, ...others] = party;
    const { room } = this.rooms.create(first.player, { ...first.params, lockState: 0 }, first);
    for (const seeker of others) this.rooms.seat(seeker.player, room, seeker);
    try {
      this.rooms.begin(room, { type: 'quick' });
    } finally {
      // Nobody has the room on the screen.
      if (!room.battle) for (const { account } of party) this.rooms.leave(account);
    }
  }
}

/** Whether an account can still come into a room's battle. */
const isOpen = (room, account) =>
  room.isFighting && room.battle?.owner.player && room.battle.hasRoom && room.placeFor(account) !== undefined;

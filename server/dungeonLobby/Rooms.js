import { everybody } from '../accounts.js';
import { addTexts, Refusal, textFor } from '../refusal.js';
import { drawDungeon, KINDS } from './kinds.js';
import { QuickMatch } from './QuickMatch.js';
import { GO, Room, tellMember } from './Room.js';

addTexts({
  roomGone: { kr: '없어진 방이에요.', en: 'This room no longer exists.' },
  roomFull: { kr: '이미 시작했거나 자리가 없는 방이에요.', en: 'That room is full or already fighting.' },
  roomFighting: { kr: '이미 전투가 시작되었어요.', en: 'The battle has already begun.' },
  noRoomName: { kr: '방 이름을 입력해 주세요.', en: 'Please enter a name for the room.' },
  notOwner: { kr: '방장만 할 수 있어요.', en: 'Only the owner of the room can do this.' },
  thrownOut: { kr: '방장이 방에서 내보냈어요.', en: 'The owner of the room has removed you.' },
  partyNotFit: { kr: '함께 갈 수 없는 파티원이 있어요.', en: 'Someone in your party cannot come along.' },
});

/** Who loses the connection keeps the place for this long. */
const LOST_MS = 20000;
const MAX_NAME = 40;
const ARENA = { channelNo: 0, channelType: 'arena' };

/** All rooms, and who sits in which. */
export class Rooms {
  #rooms = new Map(); // by number
  #members = new Map(); // by account
  #thrownOut = new Set(); // accounts that the lobby has still to tell
  #lost = new Set(); // accounts that were away for too long

  constructor(game) {
    const { battles, clock, data, random, store } = game;
    Object.assign(this, { battles, clock, data, random, store });
    this.quickMatch = new QuickMatch({ rooms: this, battles, clock });
  }

  channel(channelNo) {
    const channel = this.data.lists.channelInfo.find((one) => one.channelNo === channelNo);
    if (!channel) throw new Refusal('badRequest');
    return channel;
  }

  inChannel(channelNo) {
    return [...this.#rooms.values()].filter((room) => room.channelNo === channelNo);
  }

  get(roomNo) {
    const room = this.#rooms.get(roomNo);
    if (!room) throw new Refusal('roomGone');
    return room;
  }

  /** The account's place in a room, or undefined. */
  find(account) {
    return this.#members.get(account);
  }

  /** The player's place in the room that the request names. */
  memberOf({ account }, { roomNo }) {
    const member = this.find(account);
    if (!member || (roomNo !== undefined && member.room.no !== roomNo)) throw new Refusal('roomGone');
    return member;
  }

  /** For what only the owner may do, and not while a battle begins. */
  ownerOf(player, params) {
    const member = this.memberOf(player, params);
    if (member.room.owner !== member) throw new Refusal('notOwner');
    if (member.room.isFighting) throw new Refusal('roomFighting');
    return member;
  }

  /** The dungeon that a room leads to; a challenge's changes at midnight. */
  dungeonOf({ kind, dungeonNo }) {
    return this.data.dungeon(kind.isChallenge ? this.data.todayChallenge(this.clock()).d_no : dungeonNo);
  }

  /** Refuses a character that may not fight where the room leads to, or would lead. */
  check(person, room) {
    room.kind.check(person, { dungeon: this.dungeonOf(room), data: this.data, clock: this.clock });
  }

  /** Whoever makes a room sits in it at once, and is its owner. */
  create(player, { channelNo, roomName = '', dNo, lockState, isQuick = true, isArena }, { character } = player) {
    const channel = isArena ? ARENA : this.channel(channelNo);
    const kind = KINDS[channel.channelType];
    const name = cleanName(roomName);
    if (!name && !kind.chapter) throw new Refusal('noRoomName');
    const dungeonNo = kind.chapter ? drawDungeon(kind, this.data, this.random) : dNo;
    const room = new Room({
      ...{ no: this.store.nextNo(), kind, channelNo: channel.channelNo, name, dungeonNo },
      ...{ isQuick, isLocked: lockState === 1, clock: this.clock, data: this.data },
    });
    this.check({ character }, room);
    this.#rooms.set(room.no, room);
    return this.seat(player, room, { character });
  }

  /** Whoever asks to enter the own room only wants to see it. */
  enter(player, room) {
    const member = this.find(player.account);
    if (member?.room === room) return member;
    if (room.banned.has(player.account)) throw new Refusal('thrownOut');
    if (room.isFighting || room.placeFor(player.account) === undefined) throw new Refusal('roomFull');
    this.check(player, room);
    return this.seat(player, room);
  }

  /** Whoever sat elsewhere leaves that room. The character is that of the player's request, unless it came earlier. */
  seat(player, room, { character } = player) {
    this.leave(player.account);
    const member = room.add(player, character);
    this.#members.set(player.account, member);
    return member;
  }

  /** Out of the room, and of the search for one. */
  leave(account) {
    this.quickMatch.forget(account);
    const member = this.find(account);
    if (!member) return;
    const { room } = member;
    this.#members.delete(account);
    room.remove(member);
    if (room.members.length > 0) return;
    room.cancelInvitations();
    this.#rooms.delete(room.no);
  }

  throwOut(member) {
    const { room, account } = member;
    room.banned.add(account);
    tellMember(member, { sKey: 'exitRoom', leftRoom: room.no });
    this.leave(account);
    this.#thrownOut.add(account);
  }

  /** What the lobby tells someone who was thrown out, once. */
  thrownOutMessage(account, language) {
    return this.#thrownOut.delete(account) && { isThrowUser: 1, isThrowUserMsg: textFor('thrownOut', language) };
  }

  invitationsOf(account) {
    return [...this.#rooms.values()].filter((room) => room.invitationOf(account));
  }

  /** Refuses to start as long as somebody may not come. */
  checkParty(room) {
    for (const member of room.members) {
      try {
        this.check(member, room);
      } catch (error) {
        throw error instanceof Refusal && member !== room.owner ? new Refusal('partyNotFit') : error;
      }
    }
  }

  /** The battle takes the whole room, unless somebody can't come any more. */
  begin(room, more) {
    const { battles, data, store, clock } = this;
    try {
      this.checkParty(room);
      for (const member of room.members) room.kind.pay?.(member, { data, store, clock });
      if (room.kind.isAltar) room.dungeonNo = drawDungeon(room.kind, data, this.random);
      const teams = room.kind.isArena ? this.drawTeams(room) : { fighters: room.members };
      const { d_no: dungeonNo } = this.dungeonOf(room);
      room.goInto(battles.create({ dungeonNo, data, kind: room.kind, ...teams }), more);
    } catch (error) {
      if (!(error instanceof Refusal) || !room.isStarting) throw error;
      room.cancelStart(error.textName);
    }
  }

  /**
   * Characters of about the same level fight for both sides: in the free places of the room, and as its opponents. The
   * room owner's client plays the opponents, so that they may as well belong to players who are elsewhere.
   */
  drawTeams({ members, kind: { places } }) {
    const level = members.reduce((sum, { character }) => sum + character.level, 0) / members.length;
    const strangers = everybody(this.store)
      .filter(({ account }) => !members.some((member) => member.account === account))
      .map((one) => ({ one: { ...one, isAi: true }, rank: Math.abs(one.character.level - level) + this.random() }))
      .sort((a, b) => a.rank - b.rank)
      .map(({ one }) => one);
    const free = places - members.length;
    return {
      fighters: [...members, ...strangers.filter((one, i) => i % 2 === 1).slice(0, free)],
      opponents: strangers.filter((one, i) => i % 2 === 0).slice(0, places),
    };
  }

  // Connections.

  disconnect(player) {
    this.quickMatch.forget(player.account, player);
    const member = player.account && this.find(player.account);
    if (member?.player !== player) return;
    const { room } = member;
    Object.assign(member, { player: null, lostAt: this.clock() });
    room.cancelStart();
    if (room.owner !== member || room.members.length === 1) return;
    room.passOn();
    this.showMembers(room);
  }

  /** After a short loss of the connection; who comes too late learns that the place is gone. */
  resume(player) {
    const member = this.find(player.account);
    if (member) {
      member.room.reconnect(member, player);
      this.showMembers(member.room);
      // That the battle begins was said to the old connection.
      const fighter = this.battles.find(player.account);
      if (fighter && !fighter.hasEntered) player.send({ ...GO, mKey: 'dungeonLobby', result: 1 });
    } else if (this.#lost.delete(player.account)) {
      player.send({ mKey: 'dungeonLobby', sKey: 'exitRoom', result: 1 });
    }
  }

  /** A new start of the game: only from a battle does the way lead back into the room. */
  startOver(player) {
    const member = this.find(player.account);
    if (member && this.battles.find(player.account)) member.room.reconnect(member, player);
    else this.leave(player.account);
  }

  /** A battle with a result keeps nobody's place any more. */
  #isFighting(account) {
    const fighter = this.battles.find(account);
    return fighter && !fighter.battle.result;
  }

  showMembers(room) {
    room.tell({ sKey: 'getUserAndSlotInfoList', ...room.record() });
  }

  /** Once a second: invitations run out, and so does the time of those who are gone. */
  tick() {
    for (const room of this.#rooms.values()) room.tick();
    for (const [account, { player, lostAt }] of this.#members) {
      if (player || this.clock() - lostAt <= LOST_MS || this.#isFighting(account)) continue;
      this.leave(account);
      this.#lost.add(account);
    }
  }
}

/** One line, and not endless. */
export function cleanName(name) {
  if (typeof name !== 'string') throw new Refusal('badRequest');
  return [...name.replace(/[\r\n]/g, '').trim()].slice(0, MAX_NAME).join('');
}

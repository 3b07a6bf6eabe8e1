import { addTexts, textFor } from '../refusal.js';
import { invitationRecord, memberRecord } from './records.js';

addTexts({
  startCancelled: {
    kr: '자리를 비운 파티원이 있어 시작하지 못했어요.',
    en: 'Someone has left, so the battle did not start.',
  },
  hasJoined: { kr: '님이 들어왔어요.', en: ' has joined.' },
  hasLeft: { kr: '님이 나갔어요.', en: ' has left.' },
});

/** As the clients name what a member does. */
export const STATE = { waiting: 'STANBY', ready: 'READY', away: 'FINBATTLE' };
/** The count with which a start begins; the owner's client brings it back every second. */
const START_COUNT = 4;
const GO_COUNT = 2;
/** An owner whose client has stopped counting does not hold up the others for ever. */
const START_MS = 10000;
const INVITE_MS = 30000;
/** Leads a client from the room into the battle. */
export const GO = { sKey: 'checkBattleStartCount', count: 0, isGoBattle: 1 };

/**
 * A room of any kind: its places, who sits there, who is invited, and the way into the battle. It tells its members
 * what happens. A member is {room, account, character, player, slotNo, state}; `player` is null while not connected.
 */
export class Room {
  #startCount = null;
  #startedAt = 0;

  members = []; // as they have come
  invitations = [];
  banned = new Set();
  battle = null;

  /** `kind` is one of kinds.js. */
  constructor({ no, kind, channelNo, name, dungeonNo, isQuick, isLocked = false, clock, data }) {
    Object.assign(this, { no, kind, channelNo, name, dungeonNo, isQuick, clock, data });
    this.locks = Array.from({ length: kind.places }, (_, slotNo) => isLocked && slotNo > 0);
  }

  // Places.

  memberAt(slotNo) {
    return this.members.find((member) => member.slotNo === slotNo);
  }

  isFree(slotNo) {
    return !this.memberAt(slotNo) && !this.invitations.some((one) => one.slotNo === slotNo);
  }

  /** Where an account would sit, or undefined: who is invited finds the place kept, even behind a lock. */
  placeFor(account) {
    const invitation = this.invitationOf(account);
    return invitation?.slotNo ?? [...this.locks.keys()].find((slotNo) => !this.locks[slotNo] && this.isFree(slotNo));
  }

  get openPlaces() {
    return this.locks.filter((isLocked, slotNo) => !isLocked || this.memberAt(slotNo)).length;
  }

  isPlace(slotNo) {
    return Number.isInteger(slotNo) && slotNo >= 0 && slotNo < this.kind.places;
  }

  // Members.

  find(account) {
    return this.members.find((member) => member.account === account);
  }

  add(player, character) {
    const { account } = player;
    const slotNo = this.placeFor(account);
    const member = { room: this, account, character, player, slotNo, state: STATE.waiting };
    this.invitations = this.invitations.filter((one) => one.account !== account);
    this.locks[slotNo] = false;
    this.members.push(member);
    if (!this.owner) this.#makeOwner(member);
    this.tell({ sKey: 'enterRoomOfOtherUser', userInfo: memberRecord(member) }, member);
    this.say((language) => character.name + textFor('hasJoined', language), { except: member });
    return member;
  }

  remove(member) {
    this.members = this.members.filter((one) => one !== member);
    this.cancelStart();
    if (this.owner === member) this.passOn();
    this.tell({ sKey: 'exitRoomOfOtherUser', userInfo: { cNo: member.character.no } });
    this.say((language) => member.character.name + textFor('hasLeft', language));
  }

  /** Back after a loss of the connection. */
  reconnect(member, player) {
    member.player = player;
    if (!this.owner.player) this.passOn();
  }

  /** The room gets another owner: of those who are here, whoever came first. */
  passOn() {
    this.cancelInvitations();
    const others = this.members.filter((one) => one !== this.owner);
    const next = others.find(({ player, state }) => player && state !== STATE.away) ?? others.find((one) => one.player);
    this.#makeOwner(next ?? others[0] ?? null);
  }

  #makeOwner(member) {
    if (this.owner?.state === STATE.ready) this.owner.state = STATE.waiting;
    this.owner = member;
    if (member?.state === STATE.waiting) member.state = STATE.ready;
  }

  /** All its places, as its screen shows them. */
  record() {
    const slotInfoList = this.locks.map((isLocked, slotNo) => ({ slotNo, lockState: isLocked ? 1 : 0 }));
    return { userList: this.members.map(memberRecord), slotInfoList };
  }

  /** To all who have the room on their screen, but one. */
  tell(message, except = null) {
    for (const member of this.members) if (member !== except) tellMember(member, message);
  }

  /** A line in the chat of the same; `words` makes it for a language. */
  say(words, { except, msgType = 'SYSTEM', ...more } = {}) {
    for (const member of this.members) {
      if (member === except || !member.player) continue;
      const line = { cNo: 0, cName: 'SYSTEM', msgType, msg: words(member.player.language), ...more };
      tellMember(member, { mKey: 'common', sKey: 'chatMsg', ...line });
    }
  }

  // Invitations.

  invitationOf(account) {
    return this.invitations.find((one) => one.account === account);
  }

  invite(slotNo, player) {
    const { account, playing: character } = player;
    this.banned.delete(account);
    this.invitations.push({ slotNo, account, character, player, endsAt: this.clock() + INVITE_MS });
    this.showInvitations();
  }

  /** Counts down on every screen; those that nobody has answered end. */
  showInvitations() {
    const rows = this.invitationRecords();
    if (rows.length === 0) return;
    this.tell({ sKey: 'inviteOfOtherUser', maxCount: INVITE_MS / 1000 + 1, inviteCountList: rows });
    const isOver = ({ endsAt }) => endsAt <= this.clock();
    this.invitations.filter(isOver).forEach((one) => this.#withdraw(one));
  }

  invitationRecords() {
    const left = ({ endsAt }) => Math.ceil((endsAt - this.clock()) / 1000);
    return this.invitations.map((one) => invitationRecord(one, this, left(one)));
  }

  cancelInvitations() {
    for (const invitation of this.invitations) this.#withdraw(invitation);
  }

  #withdraw(invitation) {
    this.invitations = this.invitations.filter((one) => one !== invitation);
    tellMember(invitation, { sKey: 'inviteTimeOut', roomNo: this.no });
  }

  // The battle.

  get isStarting() {
    return this.#startCount !== null;
  }

  /** From the start until the battle is over for everybody. */
  get isFighting() {
    const { result, members = [] } = this.battle ?? {};
    return this.isStarting || (!result && members.some((one) => !one.isEscaped && !one.isAi));
  }

  start() {
    this.#startCount = START_COUNT;
    this.#startedAt = this.clock();
    return this.#startCount;
  }

  /** What is left of the start's count; 0 when the battle begins. */
  countDown() {
    this.#startCount -= 1;
    return this.#startCount > GO_COUNT ? this.#startCount : 0;
  }

  /** Everybody learns why, and gets the buttons back. */
  cancelStart(textName = 'startCancelled') {
    if (!this.isStarting) return;
    this.#startCount = null;
    for (const member of this.members)
      tellMember(member, {
        sKey: 'checkBattleStartCount',
        result: 0,
        msg: textFor(textName, member.player?.language ?? 'kr'),
      });
  }

  /** Once a second. */
  tick() {
    this.showInvitations();
    if (this.clock() - this.#startedAt > START_MS) this.cancelStart();
  }

  /** Everybody goes, whoever asked last as well. */
  goInto(battle, more) {
    this.#startCount = null;
    this.battle = battle;
    this.tell({ ...GO, ...more });
    for (const member of this.members) member.state = STATE.away;
  }

  /** A member stands in the room again. */
  welcomeBack(member, player) {
    this.reconnect(member, player);
    if (member.state !== STATE.away) return;
    member.state = member === this.owner ? STATE.ready : STATE.waiting;
    this.tell({ sKey: 'inputReadyBtn', userInfo: memberRecord(member) }, member);
  }
}

export function tellMember({ player, state }, message) {
  if (player && state !== STATE.away) player.send({ mKey: 'dungeonLobby', result: 1, ...message });
}

import { characterForClient } from '../characterInfo/characters.js';
import { hasBlocked } from '../common/friends.js';
import { playerOf, setChannel } from '../guild/people.js';
import { addTexts, Refusal, textFor } from '../refusal.js';
import { altarMaterials, KINDS } from './kinds.js';
import { memberRecord, roomRecord } from './records.js';
import results from './results.js';
import { STATE } from './Room.js';
import { cleanName } from './Rooms.js';
import { chargeTime, ticketsOf } from './tickets.js';

addTexts({
  placeTaken: { kr: '이미 주인이 있는 자리예요.', en: 'This place is already taken.' },
  notAllReady: { kr: '모두 준비해야 시작할 수 있어요.', en: 'Everyone must be ready before you can start.' },
  notInvited: { kr: '지금은 초대할 수 없는 상대예요.', en: 'This player cannot be invited right now.' },
  dungeonChanged: { kr: '방장이 다른 던전을 골랐어요.', en: 'The leader has chosen another dungeon.' },
  battleBegins: { kr: '전투가 곧 시작돼요!', en: 'The battle is about to begin!' },
  invitesYou: { kr: '님이 전투에 초대했어요.', en: ' invites you to a battle.' },
});

/** How a channel feels from so many players on. */
const CROWDS = [
  ['COMPLEX', 50],
  ['NORMAL', 20],
  ['SMOOTH', 0],
];

const recordOf = (room, { rooms }) => roomRecord(room, rooms.dungeonOf(room));

/** What the member's own client hears as the answer, the others in the room are told as well. */
function share(member, sKey, reply) {
  member.room.tell({ sKey, ...reply }, member);
  return reply;
}

/** Who has been put into a battle at the same moment, or while the connection was lost, does not know of it. */
function leaveParty(account, { battles, rooms }) {
  const fighter = battles.find(account);
  if (fighter && !fighter.hasEntered) battles.giveUp(account);
  rooms.leave(account);
}

/** What players do in the channels and rooms where parties gather, up to the battle. */
export default {
  ...results,

  getChannelInfoList(player, params, { data, players }) {
    const channelInfoList = data.lists.channelInfo.map(({ channelNo }) => {
      const channelUserCnt = [...players].filter((one) => one.channelNo === channelNo).length;
      const [channelState] = CROWDS.find(([, from]) => channelUserCnt >= from);
      return { channelNo, channelUserCnt, channelState };
    });
    return { channelInfoList };
  },

  enterDungeonLobby(player, { channelNo }, game) {
    const { account, language } = player;
    const { rooms } = game;
    const { channelType } = rooms.channel(channelNo);
    leaveParty(account, game);
    setChannel(player, channelNo, game);
    return {
      channelNo,
      ...(channelType === 'honor' && { altarMaterialCount: altarMaterials(player) }),
      ...rooms.thrownOutMessage(account, language),
    };
  },

  exitDungeonLobby(player, params, game) {
    leaveParty(player.account, game);
    setChannel(player, undefined, game);
    return {};
  },

  /** An empty difficulty and numbers below 1 stand for all; an altar's rooms hide where they lead. */
  getRoomInfoList({ channelNo }, filter, game) {
    const fits = ([{ kind }, room]) =>
      kind.isAltar ||
      ((!filter.difficulty || room.difficulty === filter.difficulty) &&
        (!(filter.chapter > 0) || room.chapter === filter.chapter) &&
        (!(filter.dNo > 0) || room.dNo === filter.dNo));
    const rows = game.rooms.inChannel(channelNo).map((room) => [room, recordOf(room, game)]);
    return { roomInfoList: rows.filter(fits).map(([, record]) => record) };
  },

  /** The client enters a party's new room with a request of its own, but an arena's at once. */
  createRoom(player, params, game) {
    const isArena = params.isArena === 1;
    const { room } = game.rooms.create(player, { ...params, isArena });
    return isArena ? { sKey: 'enterRoom', roomInfo: recordOf(room, game) } : { roomNo: room.no };
  },

  /** A refusal brings the room as it is now, for the lobby's list. */
  enterRoom(player, { roomNo }, game) {
    const room = game.rooms.get(roomNo);
    try {
      game.rooms.enter(player, room);
    } catch (error) {
      if (error instanceof Refusal) error.details = { roomInfo: recordOf(room, game) };
      throw error;
    }
    setChannel(player, room.channelNo, game);
    return { roomInfo: recordOf(room, game) };
  },

  /** Brings the player into a battle by itself; the client asks again until it hears of one. */
  quickEnterRoom(player, params, { rooms }) {
    rooms.quickMatch.seek(player, params);
    return {};
  },

  checkQuickRoom: (player, params, { rooms }) => rooms.quickMatch.answer(player, params),

  exitRoom({ account }, params, { rooms }) {
    rooms.leave(account);
    return {};
  },

  getUserAndSlotInfoList: (player, params, { rooms }) => rooms.memberOf(player, params).room.record(),

  /** An invited player opens the place by coming; the owner's client says so once more. */
  editSlotLockState(player, params, { rooms }) {
    const { slotNo, lockState } = params;
    const owner = rooms.ownerOf(player, params);
    const { room } = owner;
    if (!room.isPlace(slotNo) || ![0, 1].includes(lockState)) throw new Refusal('badRequest');
    if (lockState === 1 && !room.isFree(slotNo)) throw new Refusal('placeTaken');
    room.locks[slotNo] = lockState === 1;
    return share(owner, 'editSlotLockState', { slotInfoList: [{ slotNo, lockState }] });
  },

  editDungeonInRoom(player, params, { data, rooms }) {
    const owner = rooms.ownerOf(player, params);
    const { room } = owner;
    const { dNo } = params;
    if (room.kind !== KINDS.normal) throw new Refusal('badRequest');
    rooms.check(owner, { kind: room.kind, dungeonNo: dNo });
    room.dungeonNo = dNo;
    room.say((language) => textFor('dungeonChanged', language), { changeDNo: dNo });
    const { d_difficulty: difficulty, d_chapter: chapter } = data.dungeon(dNo);
    return share(owner, 'editDungeonInRoom', { difficulty, chapter, dNo });
  },

  editRoomName(player, params, { rooms }) {
    const owner = rooms.ownerOf(player, params);
    const roomName = cleanName(params.roomName);
    if (!roomName) throw new Refusal('noRoomName');
    owner.room.name = roomName;
    return share(owner, 'editRoomName', { roomName });
  },

  /** Whether players who are matched may join the room's battle. */
  updateQuickEnter(player, params, { rooms }) {
    const owner = rooms.ownerOf(player, params);
    owner.room.isQuick = params.isQuick === 1;
    return share(owner, 'updateQuickEnter', { isQuick: owner.room.isQuick ? 1 : 0 });
  },

  throwOutOtherUser(player, { throwOutUserNo }, { rooms }) {
    const owner = rooms.ownerOf(player, {});
    const member = owner.room.members.find(({ account }) => account.no === throwOutUserNo);
    if (!member || member === owner) throw new Refusal('badRequest');
    rooms.throwOut(member);
    return {};
  },

  inputReadyBtn(player, params, { rooms }) {
    const member = rooms.memberOf(player, params);
    if (member.room.isFighting || member.state === STATE.away) throw new Refusal('roomFighting');
    if (member !== member.room.owner) member.state = member.state === STATE.ready ? STATE.waiting : STATE.ready;
    return share(member, 'inputReadyBtn', { userInfo: memberRecord(member) });
  },

  inputStartBattleBtn(player, params, { rooms }) {
    const owner = rooms.ownerOf(player, params);
    const { room } = owner;
    const isReady = (member) => member.player && member.state === STATE.ready;
    if (room.invitations.length > 0 || !room.members.every(isReady)) throw new Refusal('notAllReady');
    rooms.checkParty(room);
    room.say((language) => textFor('battleBegins', language), { msgType: 'COUNTDOWN' });
    return share(owner, 'inputStartBattleBtn', { count: room.start() });
  },

  /** Asked by the owner's client every second from the start on, until all are told to go. */
  checkBattleStartCount(player, params, { rooms }) {
    const { room } = rooms.memberOf(player, params);
    if (!room.isStarting || room.owner.player !== player) throw new Refusal('startCancelled');
    const count = room.countDown();
    if (count > 0) return { count, isGoBattle: 0 };
    rooms.begin(room);
  },

  // Invitations.

  inviteCharacter(player, params, game) {
    const owner = game.rooms.ownerOf(player, params);
    const { room } = owner;
    const { slotNo, inviteUserNo, inviteCNo } = params;
    const account = game.accounts.all.find(({ no }) => no === inviteUserNo);
    const character = account?.characters.find(({ no }) => no === inviteCNo);
    const guest = character && playerOf(character, game);
    if (!room.isPlace(slotNo) || !room.isFree(slotNo)) throw new Refusal('placeTaken');
    const isBusy = game.battles.find(account) || game.rooms.find(account) || room.invitationOf(account);
    if (!guest || isBusy || hasBlocked(guest, owner)) throw new Refusal('notInvited');
    room.invite(slotNo, guest);
    const msg = `${owner.character.name}${textFor('invitesYou', guest.language)}`;
    guest.send({ mKey: 'dungeonLobby', sKey: 'inviteFromRoom', result: 1, roomNo: room.no, msg });
    return {};
  },

  inviteCount: (player, params, { rooms }) => ({
    inviteCountList: rooms.memberOf(player, params).room.invitationRecords(),
  }),

  getInviteList({ account }, params, game) {
    const inviteList = game.rooms.invitationsOf(account).map((room) => {
      const { dNo, ...record } = recordOf(room, game);
      return { ...characterForClient(room.owner.character, room.owner.account, game.data), ...record, d_no: dNo };
    });
    return { inviteList };
  },

  checkArenaTicket({ character }, params, { clock }) {
    const { point = 0, wins = 0, played = 0, won = 0 } = character.arena ?? {};
    return {
      arenaTicket: ticketsOf(character, clock()),
      chargeTime: chargeTime(character, clock()),
      ...{ c_arenaPoint: point, wins, played, win: won },
    };
  },

  /** Asked by the village when somebody comes back from a battle. */
  getRoomInfo(player, params, game) {
    const { battles, rooms } = game;
    battles.arrive(player.account);
    if (player.character.awaitsTour && !rooms.find(player.account)) return { isTutorial: 1 };
    const own = rooms.memberOf(player, {});
    own.room.welcomeBack(own, player);
    const roomInfo = recordOf(own.room, game);
    return { roomInfo, ...(roomInfo.isArena && { isArena: 1 }) };
  },
};

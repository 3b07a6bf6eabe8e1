import { clearFlags } from '../characterInfo/characters.js';
import { membershipRecord } from '../guild/records.js';
import { ticketsOf } from './tickets.js';

/** A person in a place of a room; the members of a room and those invited share these names. */
function person({ account, character }, { data }) {
  const { g_no: gNo = 0, g_emblem: gEmblem } = membershipRecord(character, data);
  return {
    ...{ userNo: account.no, cNo: character.no, jNo: character.job, jobSkin: character.skin ?? character.job },
    ...{ gNo, gEmblem },
  };
}

/** The arena reads the tickets under two names. */
export function memberRecord(member) {
  const { room, character, slotNo, state } = member;
  const tickets = ticketsOf(character, room.clock());
  return {
    ...person(member, room),
    cName: character.name,
    cLv: character.level,
    fatigue: character.fatigue,
    ...clearFlags(character, room.data),
    owner: member === room.owner ? 1 : 0,
    ...{ state, slotNo },
    ...{ c_arenaTicket: tickets, arenaTicket: tickets },
  };
}

export function invitationRecord({ slotNo, ...invited }, room, count) {
  const { userNo, cNo, ...looks } = person(invited, room);
  return { count: Math.max(0, count), slot_no: slotNo, user_no: userNo, c_no: cNo, ...looks };
}

/** A room as the lobby lists it, and as it opens for who enters. */
export function roomRecord(room, dungeon) {
  return {
    channelNo: room.channelNo,
    roomNo: room.no,
    roomName: room.name,
    roomState: room.isFighting ? 'INBATTLE' : 'STANBY',
    dNo: dungeon.d_no,
    difficulty: dungeon.d_difficulty,
    chapter: dungeon.d_chapter,
    userCnt: room.members.length,
    maxUserCnt: room.openPlaces,
    isQuick: room.isQuick ? 1 : 0,
    ...(room.kind.isArena && { isArena: 1 }),
  };
}

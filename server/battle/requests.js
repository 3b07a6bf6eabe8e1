import { Refusal } from '../refusal.js';
import { characterDetail, DETAIL_PARTS, roomInfo, sendDetails } from './entry.js';
import { showCount } from './revival.js';

function enter(member, player) {
  const { battle } = member;
  const { isReentry = false } = member;
  const wasAway = !member.player;
  member.player = player;
  member.isReentry = false;
  member.hasEntered = true;
  member.detailFor = isReentry ? 'requestBattleDetail' : 'getBattleDetail';
  if (!battle.owner.player) battle.owner = member;
  if (isReentry || wasAway) battle.push(({ data }) => comeBack(member, data), member);
  if (!isReentry && battle.isDetailAsked) setImmediate(() => sendAwaited(member));
  const info = roomInfo(battle, player.data, isReentry);
  return { sKey: 'enterBattle', battleDetailPartCnt: DETAIL_PARTS, roomInfo: info };
}

function sendAwaited(member) {
  if (member.player && member.detailFor === 'getBattleDetail') sendOnce(member);
}

/** The client asks again whenever the party changes; a second detail would undo what happened since. */
function sendOnce(member) {
  const sKey = member.detailFor;
  member.detailFor = null;
  if (sKey) sendDetails(member.battle, member, sKey);
}

const comeBack = ({ battle, slot }, data) => ({
  sKey: 'reconnectOtherUser',
  reconnectSlotNo: slot,
  reconnectInfo: roomInfo(battle, data).userList[slot],
});

export default {
  enterBattle(player, { st }, { accounts, battles }) {
    const member = player.account && battles.find(player.account);
    if (!member || accounts.findByToken(st) !== player.account) throw new Refusal('noBattle');
    return enter(member, player);
  },

  /** Answered like "enterBattle", which the battle's wait screen knows. */
  createTutorialRoom(player, params, { battles, data }) {
    const { account, character } = player;
    const fighters = [{ account, character, player }];
    const battle = battles.create({ data, fighters, isTutorial: true });
    return enter(battle.members[0], player);
  },

  getBattleDetail(player, { roomNo }, { battles }) {
    const member = battles.get(player);
    const { battle } = member;
    if (roomNo !== battle.no || battle.owner !== member) throw new Refusal('badRequest');
    battle.isDetailAsked = true;
    battle.present.filter((one) => one.hasEntered).forEach(sendOnce);
  },

  requestBattleDetail(player, { roomNo }, { battles }) {
    const member = battles.get(player);
    if (roomNo !== member.battle.no) throw new Refusal('badRequest');
    sendOnce(member);
  },

  battleDataLoading(player, params, { battles }) {
    const member = battles.get(player);
    member.isLoaded = true;
    const loaded = { loadedUserNo: player.account.no, state: 'DATALOADED' };
    member.battle.push(() => ({ sKey: 'battleDataLoading', ...loaded }));
  },

  /** Asked by who comes back while its character lies on the ground. */
  checkCharacterState(player, params, { battles, data }) {
    const member = battles.get(player);
    setImmediate(() => {
      showCount(member.battle, member);
      member.battle.flush();
    });
    return { characterInfo: characterDetail(member.battle, member, data) };
  },

  exitBattleRoom(player, { isPenalty }, { battles, rooms }) {
    if (battles.giveUp(player.account, isPenalty)) rooms.leave(player.account);
    return {};
  },
};

import assert from 'node:assert/strict';
import { afterEach, beforeEach, test } from 'node:test';

import { GameData } from '../gameData.js';
import { startServer } from '../server.js';
import { Store } from '../store.js';
import { Client } from '../support/client.js';

const NORMAL = 1;
const data = new GameData('kr', new Store());
let server, clients, now;

beforeEach(async () => {
  now = new Date(2026, 11, 25, 9).getTime();
  clients = [];
  server = await startServer({ quiet: true, control: true, skipTutorial: true, clock: () => now, random: () => 0.5 });
});

afterEach(async () => {
  clients.forEach((client) => client.close());
  await server.close();
});

/** A player in a channel of the lobby; `ask` sends one of its requests, with the room that the player is in. */
async function join(id, { channelNo = NORMAL, ...character } = {}) {
  const client = new Client(server.regions[0]);
  clients.push(client);
  await client.enter(id);
  const created = { slotNo: 1, cName: id, jNo: 1 };
  client.cNo = (await client.request('characterSelect', 'createCharacter', created)).character.c_no;
  await client.control('character', { no: client.cNo, ...character });
  client.ask = (sKey, params, replyKey = sKey) =>
    client.request('dungeonLobby', sKey, { cNo: client.cNo, ...client.room, ...params }, replyKey);
  await client.request('village', 'enterVillage', { cNo: client.cNo });
  await client.ask('enterDungeonLobby', { channelNo });
  return client;
}

async function enter(client, roomNo) {
  const reply = await client.ask('enterRoom', { channelNo: NORMAL, roomNo });
  if (reply.result === 1) client.room = { channelNo: reply.roomInfo.channelNo, roomNo };
  return reply;
}

/** A room of the first dungeon with all of them in it, the first its owner. */
async function gather(...party) {
  const room = { channelNo: NORMAL, roomName: '같이 가요', difficulty: 'NORMAL', chapter: 1, dNo: 1, lockState: 0 };
  const { roomNo } = await party[0].ask('createRoom', room);
  for (const client of party) assert.equal((await enter(client, roomNo)).result, 1);
  return roomNo;
}

/** From the start to the battle's first message. */
async function startBattle(owner, ...others) {
  for (const client of others) await client.ask('inputReadyBtn');
  const { result, count, msg } = await owner.ask('inputStartBattleBtn');
  assert.equal(result, 1, msg);
  let step = { count };
  while (!step.isGoBattle) step = await owner.ask('checkBattleStartCount', { count: step.count });
  for (const client of others) assert.equal((await client.receive('checkBattleStartCount')).isGoBattle, 1);
}

const enterBattle = (client) => client.request('battle', 'enterBattle', { st: client.login.st, cNo: client.cNo });

/** Gives up, as far as the village. */
async function finishBattle(client, roomNo) {
  const clear = { cNo: client.cNo, roomNo, clearTime: 1, clearType: 0 };
  assert.equal((await client.request('battleCommon', 'dungeonClear', clear)).result, 1);
  assert.equal((await client.ask('finishBattle')).result, 1);
  assert.equal((await client.request('common', 'enterGame', { st: client.login.st })).userState, 'FINBATTLE');
}

test('a party meets, fights, and stands in the same room again', async () => {
  const [owner, friend] = [await join('owner1'), await join('friend1')];
  const roomNo = await gather(owner, friend);
  assert.equal((await owner.receive('enterRoomOfOtherUser')).userInfo.cNo, friend.cNo);
  const { userList, slotInfoList } = await friend.ask('getUserAndSlotInfoList');
  assert.deepEqual(
    userList.map((user) => [user.cNo, user.slotNo, user.owner, user.state, user.fatigue, user.d_1]),
    [
      [owner.cNo, 0, 1, 'READY', 100, 0],
      [friend.cNo, 1, 0, 'STANBY', 100, 0],
    ],
  );
  assert.equal(slotInfoList.length, 5);
  assert.equal((await owner.ask('inputStartBattleBtn')).result, 0, 'not all are ready');
  assert.equal((await friend.ask('inputStartBattleBtn')).result, 0, 'only the owner starts');

  await startBattle(owner, friend);
  assert.equal((await owner.receive('inputReadyBtn')).userInfo.state, 'READY');
  const watcher = await join('watcher1');
  const [row] = (await watcher.ask('getRoomInfoList', { difficulty: '', chapter: 0, dNo: 0 })).roomInfoList;
  assert.deepEqual([row.roomNo, row.roomState, row.userCnt, row.maxUserCnt], [roomNo, 'INBATTLE', 2, 5]);
  assert.equal((await enter(watcher, roomNo)).roomInfo.roomState, 'INBATTLE', 'the refusal shows why');

  const { roomInfo } = await enterBattle(owner);
  await enterBattle(friend);
  assert.deepEqual(
    roomInfo.userList.map((user) => user.cNo),
    [owner.cNo, friend.cNo],
  );
  const battleNo = roomInfo.userList[0].roomNo;
  // One who is alone may end it at any time.
  friend.close();
  await owner.receive('battleDisconnectAlert');
  await finishBattle(owner, battleNo);
  const back = await owner.ask('getRoomInfo');
  assert.deepEqual([back.roomInfo.roomNo, back.roomInfo.roomState, back.isArena], [roomNo, 'STANBY', undefined]);
  assert.deepEqual(
    (await owner.ask('getUserAndSlotInfoList')).userList.map((user) => user.state),
    ['READY', 'FINBATTLE'],
  );
});

test('the chat of a room tells what happens there', async () => {
  const [owner, friend] = [await join('owner1', { clearedDungeons: [1] }), await join('friend1')];
  await gather(owner, friend);
  const hear = async (client) => {
    const { msgType, msg, changeDNo } = await client.receive('chatMsg');
    return [msgType, msg.includes('friend1'), changeDNo];
  };
  assert.deepEqual(await hear(owner), ['SYSTEM', true, undefined]);
  await owner.ask('editDungeonInRoom', { dNo: 2 });
  assert.deepEqual(await hear(friend), ['SYSTEM', false, 2]);
  await friend.ask('inputReadyBtn');
  await owner.ask('inputStartBattleBtn');
  assert.deepEqual(await hear(friend), ['COUNTDOWN', false, undefined]);
  await friend.ask('exitRoom');
  for (const expected of [
    ['SYSTEM', false, 2],
    ['COUNTDOWN', false, undefined],
    ['SYSTEM', true, undefined],
  ])
    assert.deepEqual(await hear(owner), expected);
});

test('friends are invited behind locked places, and strangers stay outside', async () => {
  const [owner, friend, stranger] = [await join('owner1'), await join('friend1'), await join('passer1')];
  const roomNo = await gather(owner);
  for (const slotNo of [1, 2, 3, 4]) await owner.ask('editSlotLockState', { slotNo, lockState: 1 });
  assert.equal((await enter(stranger, roomNo)).result, 0);

  const invite = ({ login, cNo }, slotNo) =>
    owner.ask('inviteCharacter', { inviteUserNo: login.userNo, inviteCNo: cNo, slotNo });
  assert.equal((await invite(friend, 0)).result, 0, 'the place is taken');
  assert.equal((await invite(friend, 3)).result, 1);
  assert.equal((await invite(friend, 4)).result, 0, 'one invitation is enough');
  const shown = await owner.receive('inviteOfOtherUser');
  assert.deepEqual([shown.maxCount, shown.inviteCountList[0].count, shown.inviteCountList[0].slot_no], [31, 30, 3]);
  assert.equal((await owner.ask('inputStartBattleBtn')).result, 0, 'somebody may still come');
  assert.equal((await friend.receive('inviteFromRoom')).roomNo, roomNo);
  const { inviteList } = await friend.ask('getInviteList');
  assert.deepEqual([inviteList[0].c_no, inviteList[0].roomNo, inviteList[0].d_no], [owner.cNo, roomNo, 1]);
  assert.equal((await enter(friend, roomNo)).result, 1);
  assert.equal((await owner.receive('enterRoomOfOtherUser')).userInfo.slotNo, 3);
  assert.deepEqual((await owner.ask('inviteCount')).inviteCountList, []);

  await stranger.request('common', 'addFavCharacter', { cNo: stranger.cNo, favCNo: friend.cNo });
  const { favList } = await stranger.request('common', 'getFavList', { cNo: stranger.cNo, type: 2 });
  assert.equal(favList[0].roomNo, roomNo, 'who is in a party is not asked into another');
  const other = await join('owner2');
  await gather(other);
  const guest = { inviteUserNo: friend.login.userNo, inviteCNo: friend.cNo, slotNo: 1 };
  assert.equal((await other.ask('inviteCharacter', guest)).result, 0);

  assert.equal((await invite(stranger, 1)).result, 1);
  now += 30000;
  assert.equal((await stranger.receive('inviteTimeOut')).roomNo, roomNo);
  assert.equal((await enter(stranger, roomNo)).result, 0);
});

test('who is thrown out hears why, and does not come back', async () => {
  const [owner, rude] = [await join('owner1'), await join('rude1')];
  const roomNo = await gather(owner, rude);
  assert.equal((await rude.ask('throwOutOtherUser', { throwOutUserNo: owner.login.userNo })).result, 0);
  assert.equal((await owner.ask('throwOutOtherUser', { throwOutUserNo: rude.login.userNo })).result, 1);
  assert.equal((await owner.receive('exitRoomOfOtherUser')).userInfo.cNo, rude.cNo);
  assert.equal((await rude.receive('exitRoom')).leftRoom, roomNo);
  assert.equal((await rude.ask('enterDungeonLobby', { channelNo: NORMAL })).isThrowUser, 1);
  assert.equal((await rude.ask('enterDungeonLobby', { channelNo: NORMAL })).isThrowUser, undefined);
  assert.equal((await enter(rude, roomNo)).result, 0);
});

test('the party goes on when its owner vanishes while the battle starts or loads', async () => {
  const [first, second, third] = [await join('first1'), await join('second1'), await join('third1')];
  await gather(first, second, third);
  for (const client of [second, third]) await client.ask('inputReadyBtn');
  await first.ask('inputStartBattleBtn');
  first.close();
  assert.equal((await second.receive('checkBattleStartCount')).result, 0, 'the buttons work again');
  const ownerIn = ({ userList }) => userList.find((user) => user.owner).cNo;
  assert.equal(ownerIn(await second.receive('getUserAndSlotInfoList')), second.cNo);
  second.take('inputStartBattleBtn');
  assert.equal((await second.ask('inputStartBattleBtn')).result, 0, 'the place is kept for a while');
  now += 21000;
  await third.receive('exitRoomOfOtherUser');
  second.take('checkBattleStartCount');
  third.take('checkBattleStartCount');

  assert.equal((await second.ask('inputStartBattleBtn')).result, 1);
  for (const count of [4, 3]) await second.ask('checkBattleStartCount', { count });
  await Promise.all([enterBattle(second), enterBattle(third)]);
  second.close();
  const { roomInfo } = await third.receive('battleDisconnectAlert');
  assert.equal(ownerIn(roomInfo), third.cNo);
  await third.request('battle', 'getBattleDetail', { roomNo: roomInfo.userList[0].roomNo });
});

test('who lost the connection as the battle began hears of it', async () => {
  const [owner, friend] = [await join('owner1'), await join('friend1')];
  await gather(owner, friend);
  await startBattle(owner, friend);
  // The server has not noticed yet.
  await friend.connect();
  await friend.request('common', 'updateSocketForReconnect', { st: friend.login.st, cNo: friend.cNo });
  assert.equal((await friend.receive('checkBattleStartCount')).isGoBattle, 1);
  await Promise.all([enterBattle(owner), enterBattle(friend)]);
});

test('a short loss of the connection keeps the place, a long one does not', async () => {
  const [owner, friend] = [await join('owner1'), await join('friend1')];
  await gather(owner, friend);
  const comeBack = async (client) => {
    await client.connect();
    await client.request('common', 'updateSocketForReconnect', { st: client.login.st, cNo: client.cNo });
  };
  owner.close();
  const { userList } = await friend.receive('getUserAndSlotInfoList');
  assert.deepEqual([userList.length, userList.find((user) => user.owner).cNo], [2, friend.cNo]);
  await comeBack(owner);
  assert.equal((await owner.receive('getUserAndSlotInfoList')).userList.length, 2);
  await friend.receive('getUserAndSlotInfoList');
  friend.close();
  assert.equal((await owner.receive('getUserAndSlotInfoList')).userList[0].owner, 1);
  now += 21000;
  await owner.receive('exitRoomOfOtherUser');
  await comeBack(friend);
  assert.equal((await friend.receive('exitRoom')).result, 1);
});

test('a room does not outlive its leader who has left after the battle', async () => {
  const owner = await join('owner1');
  const roomNo = await gather(owner);
  await startBattle(owner);
  const battleNo = (await enterBattle(owner)).roomInfo.userList[0].roomNo;
  const watcher = await join('watcher1');
  const rooms = async () => (await watcher.ask('getRoomInfoList', { difficulty: '', chapter: 0, dNo: 0 })).roomInfoList;
  const clear = { cNo: owner.cNo, roomNo: battleNo, clearTime: 1, clearType: 0 };
  assert.equal((await owner.request('battleCommon', 'dungeonClear', clear)).result, 1);
  assert.equal((await rooms())[0].roomNo, roomNo);
  owner.close();
  // Some time, but not as long as an empty battle waits.
  for (let i = 0; i < 5 && (await rooms()).length > 0; i++) {
    now += 21000;
    await new Promise((resolve) => setTimeout(resolve, 1100));
  }
  assert.deepEqual(await rooms(), []);

});

test('only who has opened a dungeon and is rested goes there', async () => {
  const [hero, novice] = [await join('hero1', { clearedDungeons: [1, 2, 3] }), await join('novice1')];
  const room = { channelNo: NORMAL, roomName: 'a', lockState: 0 };
  assert.equal((await novice.ask('createRoom', { ...room, dNo: 4 })).msg, '아직 열리지 않은 챕터예요.');
  for (const dNo of [13, 17, 99, undefined]) assert.equal((await hero.ask('createRoom', { ...room, dNo })).result, 0);
  const { roomNo } = await hero.ask('createRoom', { ...room, dNo: 4 });
  assert.equal((await enter(novice, roomNo)).result, 0);
  await hero.control('character', { no: hero.cNo, fatigue: 5 });
  await enter(hero, roomNo);
  assert.equal((await hero.ask('inputStartBattleBtn')).msg, '피로도가 부족해요.');
  assert.equal((await hero.ask('editDungeonInRoom', { dNo: 1 })).dNo, 1);
  assert.equal((await hero.ask('inputStartBattleBtn')).result, 1);
  await hero.control('character', { no: hero.cNo, fatigue: 2 });
  await hero.ask('checkBattleStartCount');
  assert.equal((await hero.ask('checkBattleStartCount')).result, 0, 'he is too tired by now');
  await hero.control('character', { no: hero.cNo, fatigue: 5 });
  await startBattle(hero);
  assert.equal((await enterBattle(hero)).roomInfo.d_no, 1);
});

test('quick players fight together, join a running battle, or go alone', async () => {
  const [one, two, late] = [await join('one1'), await join('two1'), await join('late1')];
  const seek = (client, reqCnt) =>
    client.ask('quickEnterRoom', { channelNo: NORMAL, roomName: 'quick', dNo: 1, lockState: 1, reqCnt });
  await seek(one, 1);
  await seek(two, 1);
  await seek(one, 3);
  for (const client of [one, two]) {
    const go = await client.receive('checkBattleStartCount');
    assert.deepEqual([go.type, go.isGoBattle], ['quick', 1]);
    await enterBattle(client);
  }
  await seek(late, 1);
  const question = await one.receive('checkQuickRoom');
  assert.equal(question.targetUserNo, late.login.userNo);
  one.send({ ...question, mKey: 'dungeonLobby' });
  assert.equal((await late.receive('joinedQuickRoom')).result, 1);
  assert.equal((await two.receive('addQuickUser')).userData[2].c_no, late.cNo);
  assert.equal((await enterBattle(late)).roomInfo.userList.length, 3);

  const alone = await join('alone1');
  await alone.ask('quickEnterRoom', { channelNo: 2, roomName: 'quick', dNo: 1, lockState: 1, reqCnt: 5 });
  assert.equal((await alone.receive('checkBattleStartCount')).isGoBattle, 1);
});

test('a quick player is taken along as who asked, whatever the connection asks meanwhile', async () => {
  const [one, two] = [await join('one1'), await join('two1')];
  const seek = (client) =>
    client.ask('quickEnterRoom', { channelNo: NORMAL, roomName: 'quick', dNo: 1, lockState: 1, reqCnt: 3 });
  await seek(one);
  await one.request('village', 'getDummyData', { cNo: undefined });
  assert.equal((await seek(two)).result, 1);
  await one.receive('checkBattleStartCount');
  assert.equal((await enterBattle(two)).roomInfo.userList[0].cNo, one.cNo);
});

test('who leaves the search is not put into a battle any more', async () => {
  const two = await join('two1');
  const seek = (client, reqCnt) =>
    client.ask('quickEnterRoom', { channelNo: NORMAL, roomName: 'quick', dNo: 1, lockState: 1, reqCnt });
  const ways = {
    back: (client) => client.ask('exitDungeonLobby'),
    village: (client) => client.request('village', 'enterVillage'),
    lost: async (client) => {
      client.close();
      while ((await two.ask('getChannelInfoList')).channelInfoList[0].channelUserCnt > 1);
    },
    login: async (client) => {
      const again = Object.assign(new Client(server.regions[0]), { key: client.key, login: client.login });
      clients.push(again);
      await again.connect();
      await again.request('common', 'enterGame', { st: client.login.st });
    },
  };
  for (const [name, leave] of Object.entries(ways)) {
    const one = await join(`${name}1`);
    await seek(one, 1);
    await leave(one);
    await seek(two, 3);
    await two.request('village', 'getDummyData');
    assert.deepEqual(two.take('checkBattleStartCount'), [], name);
    await two.ask('exitDungeonLobby');
    await two.ask('enterDungeonLobby', { channelNo: NORMAL });
  }

  // The key and the battle may cross on their way, and whoever lost the connection then stands in the lobby again.
  for (const request of ['exitDungeonLobby', 'enterDungeonLobby']) {
    const [late, owner] = [await join(`late${request[1]}`), await join(`owner${request[1]}`)];
    await seek(owner, 1);
    await seek(late, 3);
    await owner.ask(request, { channelNo: NORMAL });
    const { roomInfo } = await enterBattle(late);
    assert.deepEqual(roomInfo.userList.map(({ cNo, owner: isOwner, isEscape }) => [cNo, isOwner, isEscape]), [
      [owner.cNo, 0, 1],
      [late.cNo, 1, 0],
    ]);
    const { characters } = await owner.request('characterSelect', 'getUserCharacters', { page: 0 });
    assert.equal(characters[0].c_fatigue, 100);
    await late.request('battle', 'exitBattleRoom', { isPenalty: 0 });
  }
});

test('whoever has fought does not get the stamina back', async () => {
  const hero = await join('hero1');
  const fatigueOf = async () =>
    (await hero.request('characterSelect', 'getUserCharacters', { page: 0 })).characters[0].c_fatigue;
  const leave = () => hero.request('battle', 'exitBattleRoom', { isPenalty: 0 });
  const full = await fatigueOf();
  for (const [hasFought, rest] of [
    [false, full],
    [true, full - data.dungeon(1).d_reqFatigue],
  ]) {
    await hero.control('battle', { ids: ['hero1'] });
    const { roomNo } = (await enterBattle(hero)).roomInfo.userList[0];
    if (hasFought) {
      hero.send({ mKey: 'battleCommon', sKey: 'rud', roomNo });
      await enterBattle(hero);
      hero.send({ mKey: 'battle', sKey: 'requestBattleDetail', roomNo });
    }
    await leave();
    assert.equal(await fatigueOf(), rest);
  }
});

test('a deleted character sits in no room any more', async () => {
  const [hero, friend] = [await join('hero1'), await join('friend1')];
  await gather(hero, friend);
  await friend.request('characterSelect', 'removeCharacter', { slotNo: 1 });
  assert.equal((await hero.receive('exitRoomOfOtherUser')).userInfo.cNo, friend.cNo);
});

test('a room does not lead to a dungeon that there is not', async () => {
  const hero = await join('hero1');
  await gather(hero);
  for (const dNo of [undefined, 0, '1', 'length', { toString: 1 }])
    assert.equal((await hero.ask('editDungeonInRoom', { dNo })).result, 0);
  assert.equal((await hero.ask('editDungeonInRoom', { dNo: 2 })).result, 1);
});

import assert from 'node:assert/strict';
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, test } from 'node:test';

import { GameData } from '../gameData.js';
import { startServer } from '../server.js';
import { Store } from '../store.js';
import { Client } from '../support/client.js';
import { Fighter } from '../support/Fighter.js';

const data = new GameData('kr', new Store());
let server, clients, now, maps;

beforeEach(async () => {
  now = 1000;
  clients = [];
  maps = mkdtempSync(join(tmpdir(), 'maps-'));
  server = await startServer({ quiet: true, control: true, clock: () => now, maps });
});

afterEach(async () => {
  clients.forEach((client) => client.close());
  await server.close();
  rmSync(maps, { recursive: true });
});

const [KOREA, ABROAD] = [0, 1];

async function hero(id, jNo = 1, region = KOREA) {
  const client = new Client(server.regions[region]);
  clients.push(client);
  await client.enter(id);
  const { character } = await client.request('characterSelect', 'createCharacter', { slotNo: 1, cName: id, jNo });
  client.cNo = character.c_no;
  return client;
}

/** The wait before the battle, as the client goes through it. */
async function enterBattle(client, { request = 'enterBattle', detail = 'getBattleDetail' } = {}) {
  const entered = await client.request('battle', request, { st: client.login.st, cNo: client.cNo }, 'enterBattle');
  assert.equal(entered.result, 1);
  const me = entered.roomInfo.userList.find((user) => user.cNo === client.cNo);
  const report = (type, st, fields) => client.send({ sKey: 'bfb', roomNo: me.roomNo, type, st, ...fields });
  const ask = (mKey, sKey, fields) => client.send({ mKey, sKey, ...fields });
  const { userNo } = client.login;
  client.fighter = new Fighter({ userNo, report, request: ask, jobs: data.jobs, skills: data.lists.skillList });
  if (me.owner || detail !== 'getBattleDetail')
    client.send({ mKey: 'battle', sKey: detail, roomNo: me.roomNo, reqSlotNo: me.slotNo });
  for (let i = 0; i < entered.battleDetailPartCnt; i++) client.fighter.read(await client.receive(detail));
  if (detail === 'getBattleDetail') client.send({ mKey: 'battle', sKey: 'battleDataLoading', userList: [{ userNo: 1 }] });
  return entered;
}

/** A quarter of a second for everybody; all that was sent has been answered afterwards. */
async function fightOn(...party) {
  now += 250;
  for (const client of party) client.fighter.tick();
  for (const client of party) await client.request('village', 'getServerTime', {}, 'serverTime');
  for (const client of party) await client.request('village', 'getServerTime', {}, 'serverTime');
  for (const client of party) client.take('bfb').forEach((batch) => client.fighter.receive(batch));
}

async function fightUntil(isDone, ...party) {
  for (let i = 0; i < 2400 && !isDone(); i++) await fightOn(...party);
  assert.ok(isDone());
}

/** Whatever a client abroad reads is in English, though the battle itself belongs to no region. */
const assertIsEnglish = (record) => assert.doesNotMatch(JSON.stringify(record), /[가-힣]/);

const bossOf = ({ fighter }) => fighter.units.get(`M${data.dungeon(fighter.dungeonNo).d_boss}`);
const dungeonLobby = (client, sKey, params) => client.request('dungeonLobby', sKey, params);

test('a new character falls in the tutorial and wakes up in the village', async () => {
  const client = await hero('hero1', 2);
  const { cNo } = client;
  assert.equal((await client.request('village', 'enterVillage', { cNo })).isTutorial, 1);
  await enterBattle(client, { request: 'createTutorialRoom' });
  assert.deepEqual([client.fighter.foes.length, bossOf(client).x, bossOf(client).y], [1, 58, 33]);
  await fightUntil(() => client.fighter.me.isDead, client);
  for (let i = 0; i < 8; i++) await fightOn(client);
  assert.equal(client.fighter.me.count, undefined, 'nobody revives here');

  const { roomNo } = client.fighter;
  const end = await client.request('battleCommon', 'dungeonClear', { roomNo, clearTime: 1, clearType: -1, cNo });
  assert.deepEqual([end.result, end.isTutorial], [1, 1]);
  const home = await client.request('common', 'enterGame', { st: client.login.st });
  assert.deepEqual([home.userState, home.userCharacter.c_no], ['FINBATTLE', cNo]);
  // Until the village has been seen, a lost answer or connection costs nothing.
  for (let i = 0; i < 2; i++) assert.equal((await dungeonLobby(client, 'getRoomInfo')).isTutorial, 1);
  const arrive = async () => {
    const { isTutorial, isFirstVisit } = await client.request('village', 'enterVillage', { cNo });
    return [isTutorial, isFirstVisit];
  };
  assert.deepEqual(await arrive(), [undefined, 1]);
  assert.equal((await client.request('common', 'endTutorial')).result, 1);
  assert.deepEqual(await arrive(), [undefined, undefined]);
});

test('nobody sets a record by keeping silent about the time', async () => {
  const client = await hero('hero1', 4);
  await client.control('battle', { ids: ['hero1'], dungeon: 1 });
  await enterBattle(client);
  const { roomNo } = client.fighter;
  for (let second = 0; second < 100; second++) {
    now += 1000;
    await client.request('village', 'getServerTime', {}, 'serverTime');
    client.send({ mKey: 'battleCommon', sKey: 'rud', roomNo });
  }
  const { clearNo } = await client.request('battleCommon', 'dungeonClear', { roomNo });
  const { clearTime } = await dungeonLobby(client, 'getBattleResult', { clearNo });
  assert.ok(clearTime >= 85000 && clearTime <= 100000, `${clearTime} ms`);
});

test('one player wins the first dungeon, and learns from it', async () => {
  const client = await hero('hero1', 4);
  await client.control('battle', { ids: ['hero1'], dungeon: 1 });
  await enterBattle(client);
  assert.equal(client.fighter.foes.length, 10);
  await fightUntil(() => bossOf(client).isDead, client);

  const { roomNo } = client.fighter;
  const { clearNo } = await client.request('battleCommon', 'dungeonClear', { roomNo, clearTime: 0, clearType: 1 });
  const result = await dungeonLobby(client, 'getBattleResult', { clearNo });
  assert.deepEqual([result.clearState, result.rewardExp, result.isLevelUp], ['CLEAR', 100, 1]);
  assert.ok(result.clearTime > 60000 && result.clearTime < 240000, `${result.clearTime} ms`);
  assert.equal(result.characterInfo.c_level, 1, 'the screen counts up from what was before');
  const { rewardList } = await dungeonLobby(client, 'getBattleReward', { clearNo });
  assert.deepEqual([rewardList[0].isPrimary, rewardList[0].i_type], [1, 'EQUIP']);
  const record = (await dungeonLobby(client, 'getBattleRewardList', { clearNo })).rewardList;
  assert.ok(record[0].characterInfo.dmg > 1300);
  const { c_no: request_cNo } = record[0].characterInfo;
  const { characterInfo } = await client.request('honor', 'getRankCharacterDetailInfo', { clearNo, request_cNo });
  const { c_level: levelBefore, itemList } = characterInfo;
  assert.deepEqual([levelBefore, itemList[0].i_part], [1, 'HAND'], 'as it came into the battle');

  const stranger = await hero('hero2');
  assert.equal((await dungeonLobby(stranger, 'getBattleResult', { clearNo })).result, 0);
  assert.equal((await dungeonLobby(client, 'finishBattle')).result, 1);
  const home = await client.request('common', 'enterGame', { st: client.login.st });
  const { c_level, d_1 } = home.userCharacter;
  assert.deepEqual([home.userState, c_level, d_1, home.gold], ['FINBATTLE', 2, 1, result.gold]);
});

test('a battle is won on a map of the map editor', async () => {
  const map = {
    dungeon: 1,
    characterIndex: ['42:40', '43:40', '42:41', '41:40', '42:39'],
    monsterIndex: ['54:40', '60:48'],
    bossIndex: '70:40',
    blockArea: ['48:39', '48:40', '48:41'],
    terrainObject: [
      { tNo: 5, index: '50:30' },
      { tNo: -1, index: '60:36' },
    ],
  };
  writeFileSync(join(maps, 'mapData_1.json'), JSON.stringify(map));
  const client = await hero('hero1', 4);
  await client.control('battle', { ids: ['hero1'], dungeon: 1 });
  await enterBattle(client);
  const { fighter } = client;
  assert.deepEqual([fighter.me.x, fighter.me.y, bossOf(client).x, bossOf(client).y], [42, 40, 70, 40]);
  assert.equal(fighter.foes.length, 7, 'a pack at each monster point');
  assert.ok(map.blockArea.every((cell) => fighter.blocked.has(cell)));
  await fightUntil(() => bossOf(client).isDead, client);
});

test('two fight on when the owner falls out, and he comes back', async () => {
  const [first, second] = [await hero('hero1', 5), await hero('hero2', 3)];
  await first.control('battle', { ids: ['hero1', 'hero2'], dungeon: 2 });
  const [, { roomInfo }] = await Promise.all([enterBattle(first), enterBattle(second)]);
  assert.deepEqual(
    roomInfo.userList.map((user) => [user.slotNo, user.owner]),
    [
      [0, 1],
      [1, 0],
    ],
  );
  for (const client of [first, second])
    assert.notEqual(
      (await client.receive('battleDataLoading')).loadedUserNo,
      (await client.receive('battleDataLoading')).loadedUserNo,
    );

  const livingMonsters = () => second.fighter.foes.length;
  const atFirst = livingMonsters();
  await fightUntil(() => livingMonsters() < atFirst - 1, first, second);
  const both = [first, second].map(({ fighter }) => fighter.foes.map((unit) => [unit.no, unit.hp, unit.x, unit.y]));
  assert.deepEqual(both[0], both[1], 'both phones show the same battle');

  first.close();
  const told = await second.receive('battleDisconnectAlert');
  assert.deepEqual(
    told.roomInfo.userList.map((user) => [user.onOff, user.owner]),
    [
      [0, 0],
      [1, 1],
    ],
  );
  second.fighter.me.owner = 1;
  const before = livingMonsters();
  await fightUntil(() => livingMonsters() < before, second);

  await first.connect();
  const back = await first.request('common', 'enterGame', { st: first.login.st });
  assert.deepEqual([back.userState, back.userCharacter.c_no], ['INBATTLE', first.cNo]);
  const dead = [...second.fighter.units.values()].filter((unit) => unit.type === 'M' && unit.isDead);
  await enterBattle(first, { detail: 'requestBattleDetail' });
  assert.equal((await second.receive('reconnectOtherUser')).reconnectSlotNo, 0);
  assert.deepEqual(first.fighter.foes.length, livingMonsters());
  assert.equal(dead.length > 0 && first.fighter.me.owner, 0);

  await fightUntil(() => bossOf(first).isDead && bossOf(second).isDead, first, second);
  const { roomNo } = first.fighter;
  const ends = [first, second].map((client) =>
    client.request('battleCommon', 'dungeonClear', { roomNo, clearType: 1 }),
  );
  const [one, other] = await Promise.all(ends);
  assert.equal(one.clearNo, other.clearNo);
});

test('the team is told of a guest who was away as the battle began', async () => {
  const [host, guest] = [await hero('hero1'), await hero('hero2')];
  const ask = (client, sKey, params, replyKey) =>
    client.request('dungeonLobby', sKey, { cNo: client.cNo, ...params }, replyKey);
  for (const { cNo } of [host, guest]) await host.control('character', { no: cNo, ...MASTER });
  const { roomInfo } = await ask(host, 'createRoom', { isArena: 1 }, 'enterRoom');
  await ask(guest, 'enterRoom', { roomNo: roomInfo.roomNo, isArena: 1 });
  await ask(guest, 'inputReadyBtn');
  await ask(host, 'inputStartBattleBtn');
  for (let i = 0; i < 2; i++) await ask(host, 'checkBattleStartCount');
  await enterBattle(host);
  guest.close();
  await host.receive('battleDisconnectAlert');

  await guest.connect();
  await guest.request('common', 'updateSocketForReconnect', { st: guest.login.st, cNo: guest.cNo });
  await enterBattle(guest);
  await fightOn(host, guest);
  const told = host.take('reconnectOtherUser').map(({ reconnectInfo }) => [reconnectInfo.cNo, reconnectInfo.onOff]);
  assert.deepEqual(told, [[guest.cNo, 1]]);
  assert.deepEqual(guest.take('reconnectOtherUser'), []);
});

test('what a client makes up changes nothing', async () => {
  const [client, thief] = [await hero('hero1'), await hero('hero2')];
  await client.control('battle', { ids: ['hero1'] });
  await enterBattle(client);
  await fightOn(client);
  const { fighter } = client;
  const { roomNo, me } = fighter;
  const own = { unitType: 'C', no: 0 };
  const aim = { targetX: -1, targetY: -1 };
  const hits = [{ recUnitType: 'M', recNo: 21 }];
  const swing = { ...own, ...aim, orgAttSpd: 1, forAttSpd: 1, recUnitList: hits, syncDataList: [] };
  const skill = {
    ...own,
    ...aim,
    skillNo: 5,
    targetUnitType: 'M',
    targetNo: 21,
    recUnitList: hits,
    blastPtList: [],
    syncDataList: [],
  };
  const lies = [
    ['4', 1, swing], // no swing before it
    ['4', 0, { ...swing, no: 4 }],
    ['4', 0, { ...swing, recUnitList: 'all' }],
    ['12', 2, { ...skill, skillType: 'endSkill' }],
    ['12', 1, { ...skill, skillType: 'startSkill' }],
    ['12', 0, { ...skill, skillType: 'casting', skillNo: 8 }], // not learned
    ['1', 2, { ...own, x: 1e9, y: 0, targetX: 0, targetY: 0 }],
    ['7', 1, { recUnitList: [null, 7] }],
    ['9', 1, { ...own, itemSlotNo: -9 }],
    ['5', 1, own], // alive
    ['16', 1, { unitType: 'M', no: 21, recUnitList: { 0: { recNo: 0, aggro: 'much' } } }],
    ['99', 0, own],
    ['__proto__', 0, own],
    [{ toString: null }, 0, own],
  ];
  for (const [type, st, fields] of lies) fighter.report(type, st, fields);
  fighter.report('1', 2, { ...own, x: me.x, y: me.y, targetX: 0, targetY: 0 }); // far away, and in the woods
  client.send({ sKey: 'bfb', roomNo: roomNo + 1, type: '4', st: 0, ...swing });
  thief.send({ sKey: 'bfb', roomNo, type: '8', ...own, symbolType: 'go' });
  thief.send({ mKey: 'battleCommon', sKey: 'rud', roomNo, slotNo: 0 });
  assert.equal((await thief.request('battleCommon', 'dungeonClear', { roomNo, clearType: 1 })).result, 0);
  assert.equal((await thief.request('battle', 'enterBattle', { st: client.login.st })).result, 0);

  await client.request('village', 'getServerTime', {}, 'serverTime');
  const items = client.take('bfb').flatMap((batch) => batch.mq);
  assert.deepEqual(
    items.map((item) => [item.type, item.x, item.y]),
    [['36', me.x, me.y]],
    'he is put back where he stood',
  );
  const boss = bossOf(client);
  assert.equal(boss.hp, boss.maxHp);
  const { clearNo } = await client.request('battleCommon', 'dungeonClear', { roomNo, clearType: 1 });
  assert.equal((await dungeonLobby(client, 'getBattleResult', { clearNo })).clearState, 'FAIL');
});

const MASTER = { level: 30, clearedDungeons: Array.from({ length: 12 }, (_, i) => i + 1) };

/** Makes a room and starts its battle, alone. */
async function startAlone(client, room) {
  const { cNo } = client;
  const ask = (sKey, params, replyKey) => client.request('dungeonLobby', sKey, { cNo, ...params }, replyKey);
  await client.control('character', { no: cNo, ...MASTER });
  const made = await ask('createRoom', room, room.isArena ? 'enterRoom' : 'createRoom');
  assert.equal(made.result, 1, made.msg);
  await ask('inputStartBattleBtn');
  await ask('checkBattleStartCount');
  assert.equal((await ask('checkBattleStartCount')).isGoBattle, 1);
  return enterBattle(client);
}

test('two teams meet in the arena, and whoever lies on the ground has lost', async () => {
  const client = await hero('hero1', 1, ABROAD);
  const { roomInfo } = await startAlone(client, { isArena: 1 });
  assert.deepEqual(
    roomInfo.userList.map((user) => [user.slotNo, user.isAI]),
    [
      [0, 0],
      [1, 1],
      [2, 1],
      [5, 1],
      [6, 1],
      [7, 1],
    ],
  );
  const { fighter, cNo } = client;
  assert.deepEqual([fighter.party.length, fighter.foes.length, fighter.foes[0].type], [3, 3, 'C']);
  await fightUntil(() => fighter.party.length === 0 || fighter.foes.length === 0, client);
  const hasWon = fighter.foes.length === 0;
  const clear = { roomNo: fighter.roomNo, clearType: hasWon ? 1 : -1 };
  const { isArena, arenaUserList } = await client.request('battleCommon', 'dungeonClear', clear);
  const me = arenaUserList.find((user) => user.c_no === cNo);
  assert.deepEqual([isArena, arenaUserList.length, me.isWin, me.wins], [1, 6, hasWon ? 1 : 0, hasWon ? 1 : 0]);
  assert.ok(arenaUserList.some((user) => user.isAI && user.dmg > 0));
  assertIsEnglish(arenaUserList);
  const ticket = await client.request('dungeonLobby', 'checkArenaTicket', { cNo });
  assert.deepEqual([ticket.arenaTicket, ticket.played, ticket.c_arenaPoint], [4, 1, me.addArenaPoint]);
});

test('an altar takes a star shard and gives honor', async () => {
  const client = await hero('hero1', 4, ABROAD);
  const items = [
    { rNo: 1, no: 5, count: 2, slotNo: 1 },
    { rNo: 2, no: 51, count: 5, slotNo: -100 },
    { rNo: 3, no: 13, count: 1, slotNo: -1 },
  ];
  await client.control('character', { no: client.cNo, items });
  const { roomInfo } = await startAlone(client, { channelNo: 4, roomName: '' });
  assert.equal(roomInfo.isAltar, 1);
  await fightOn(client);
  const { roomNo } = client.fighter;
  const { isAltar, clearNo } = await client.request('battleCommon', 'dungeonClear', { roomNo, clearType: -1 });
  const result = await dungeonLobby(client, 'getAltarResult', { clearNo });
  assert.deepEqual([isAltar, result.clearState, result.honorPoint], [1, 'FAIL', 0]);
  const { rewardList } = await dungeonLobby(client, 'getBattleRewardList', { clearNo });
  assert.equal(rewardList.length, roomInfo.userList.length, 'companions stand in the record, too');
  for (const { c_no: request_cNo } of rewardList.map((entry) => entry.characterInfo)) {
    const { characterInfo } = await client.request('honor', 'getRankCharacterDetailInfo', { clearNo, request_cNo });
    assert.equal(characterInfo.c_no, request_cNo);
    assertIsEnglish(characterInfo);
  }
  await dungeonLobby(client, 'finishBattle');
  const lobby = await dungeonLobby(client, 'enterDungeonLobby', { channelNo: 4, cNo: client.cNo });
  assert.equal(lobby.altarMaterialCount, 1);
});

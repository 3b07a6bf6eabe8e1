import assert from 'node:assert/strict';
import { afterEach, beforeEach, test } from 'node:test';

import { GameData } from '../gameData.js';
import { endContest, rankGuilds } from '../guild/contest.js';
import { earnTogether } from '../guild/earnings.js';
import { guildRecord, membersOf } from '../guild/records.js';
import { migrate } from '../migration.js';
import { startServer } from '../server.js';
import { Store } from '../store.js';
import { Client } from '../support/client.js';

const SUNDAY = new Date(2026, 11, 27, 10, 0).getTime();
const MINUTE = 60 * 1000;
const color = { code: 2, r: 1, g: 2, b: 3 };
const EMBLEM = { special: -1, shape: 1, frame: 1, pattern: 1, sigil: 1, fColor: color, pColor: color, sColor: color };
let server, clients, now;

beforeEach(async () => {
  clients = [];
  now = SUNDAY;
  server = await startServer({ quiet: true, control: true, skipTutorial: true, clock: () => now, random: () => 0 });
});

afterEach(async () => {
  clients.forEach((client) => client.close());
  await server.close();
});

async function join(id, account = {}, region = 1) {
  const client = new Client(server.regions[region]);
  clients.push(client);
  await client.enter(id);
  const { character } = await client.request('characterSelect', 'createCharacter', { slotNo: 1, cName: id, jNo: 1 });
  await client.control('account', { id, ...account });
  client.cNo = character.c_no;
  client.ask = (sKey, params, mKey = 'guild') => client.request(mKey, sKey, { cNo: client.cNo, ...params });
  client.refuses = async (sKey, params) => assert.equal((await client.ask(sKey, params)).result, 0, `${id} ${sKey}`);
  await client.ask('enterVillage', {}, 'village');
  return client;
}

async function found(id = 'garam') {
  const master = await join(id, { gold: 50000, diamond: 100 });
  const reply = await master.ask('createGuild', { guildName: 'Dawn', emblem: JSON.stringify(EMBLEM) });
  assert.equal(reply.result, 1, reply.msg);
  master.guildNo = reply.guildInfo.g_no;
  return master;
}

async function letIn(master, member) {
  await member.ask('requestJoinGuild', { guildNo: master.guildNo });
  return master.ask('acceptGuildRequest', { request_cNo: member.cNo });
}

const people = async (client) =>
  (await client.ask('getGuildPeople', { isIncludeMyself: 1 })).guildPeople.map((one) => [one.c_name, one.g_permission]);

test('a guild is founded for gold, and its emblem is made of what it owns', async () => {
  const poor = await join('poor1', { gold: 9999 });
  const create = (client, guildName, emblem) =>
    client.ask('createGuild', { guildName, emblem: JSON.stringify({ ...EMBLEM, ...emblem }) });
  assert.equal((await create(poor, 'Dawn')).msg, 'Not enough gold.');
  const master = await join('garam', { gold: 20000, diamond: 50 });
  assert.equal((await create(master, 'Da wn')).result, 0);
  assert.equal((await create(master, 'Dawn', { shape: 6 })).result, 0);
  const { gold, guildInfo } = await create(master, 'Dawn', { sColor: { code: 2, r: 255, g: 255, b: 255 } });
  assert.deepEqual([gold, guildInfo.g_name, guildInfo.g_level, guildInfo.g_peopleCnt], [10000, 'Dawn', 1, 1]);
  assert.notEqual(guildInfo.g_emblem.sColor.r, 255);
  assert.equal((await create(master, 'Dusk')).result, 0);

  const shape6 = (await master.ask('getEmblemItemList')).itemList.find((one) => one.type === 'SHAPE' && one.code === 6);
  const edit = () => master.ask('editEmblem', { emblem: JSON.stringify({ ...EMBLEM, shape: 6 }) });
  assert.equal((await edit()).result, 0);
  assert.equal((await master.ask('buyEmblem', { emblemNo: shape6.no })).diamond, 0);
  await master.refuses('buyEmblem', { emblemNo: shape6.no });
  assert.equal((await edit()).result, 1);
  assert.equal((await master.ask('getGuildInfo')).guild.g_emblem.shape, 6);
});

test('who asks is let in, promoted, thrown out or leaves, and everybody hears of it at once', async () => {
  const master = await found();
  const naru = await join('naru1');
  const haneul = await join('haneul');
  await naru.ask('requestJoinGuild', { guildNo: master.guildNo });
  await naru.refuses('requestJoinGuild', { guildNo: master.guildNo });
  assert.equal((await master.receive('getBadgeInfo')).guildReqCount, 1);
  assert.equal((await master.ask('acceptGuildRequest', { request_cNo: naru.cNo })).result, 1);
  assert.equal((await naru.receive('acceptGuildCharacter')).guildInfo.g_no, master.guildNo);
  const added = await master.receive('updateGuildPeople');
  assert.deepEqual([added.type, added.cName], ['add', 'naru1']);

  // Rights are the server's.
  await haneul.ask('requestJoinGuild', { guildNo: master.guildNo });
  await naru.refuses('acceptGuildRequest', { request_cNo: haneul.cNo });
  await naru.refuses('exileGuildCharacter', { request_cNo: master.cNo });
  await naru.refuses('editGuildNotice', { notice: 'mine' });
  await naru.refuses('editGuildPeoplePermission', { request_cNo: naru.cNo, permission: 2 });
  await master.refuses('editGuildPeoplePermission', { request_cNo: naru.cNo, permission: '1' });
  await master.ask('editGuildPeoplePermission', { request_cNo: naru.cNo, permission: 1 });
  assert.equal((await naru.receive('changedGuildPermission')).msg, 'You are now a guild officer!');
  assert.equal((await naru.ask('acceptGuildRequest', { request_cNo: haneul.cNo })).result, 1);
  assert.deepEqual(await people(haneul), [
    ['garam', 2],
    ['naru1', 1],
    ['haneul', 0],
  ]);

  await master.ask('editGuildNotice', { notice: 'tonight' });
  assert.equal((await haneul.receive('changedGuildNotice')).guildNotice, 'tonight');

  // The master hands the guild over, and may leave then.
  await master.refuses('dropOutGuild');
  await master.ask('editGuildPeoplePermission', { request_cNo: naru.cNo, permission: 2 });
  await master.refuses('exileGuildCharacter', { request_cNo: haneul.cNo });
  naru.take('updateGuildPeople');
  assert.equal((await master.ask('dropOutGuild')).result, 1);
  assert.deepEqual((await naru.receive('updateGuildPeople')).type, 'remove');
  await naru.ask('exileGuildCharacter', { request_cNo: haneul.cNo });
  assert.ok(await haneul.receive('exileGuildMyCharacter'));
  // Who comes back after a break of the connection may have missed it.
  const guildAfterBreak = async (client) =>
    (await client.ask('updateSocketForReconnect', { st: client.login.st }, 'common')).guildInfo.g_no;
  assert.deepEqual([await guildAfterBreak(haneul), await guildAfterBreak(naru)], [0, master.guildNo]);
  // And who was choosing a character.
  const guildOnEntering = async (client) => (await client.ask('enterVillage', {}, 'village')).guildInfo.g_no;
  assert.deepEqual([await guildOnEntering(haneul), await guildOnEntering(naru)], [0, master.guildNo]);
  await haneul.refuses('getGuildInfo');
  assert.deepEqual(await people(naru), [['naru1', 2]]);
  const { guildHistoryList } = await naru.ask('getGuildHistory', { limit: 20 });
  assert.deepEqual(guildHistoryList[0].content, 'haneul was expelled.');
  assert.deepEqual((await naru.ask('getGuildHistory', { limit: 40 })).guildHistoryList, []);

  await letIn({ ...naru, guildNo: master.guildNo, ask: naru.ask }, haneul);
  await naru.ask('breakupGuild');
  assert.equal((await haneul.receive('exileGuildMyCharacter')).msg, 'The guild has been dissolved.');
  await haneul.refuses('getGuildDetail', { guildNo: master.guildNo });
});

test('a request is refused or withdrawn', async () => {
  const master = await found();
  const naru = await join('naru1');
  const requests = async () => (await naru.ask('getMyRequestGuildList')).guildList.map((one) => one.reject_flag);
  await naru.ask('requestJoinGuild', { guildNo: master.guildNo });
  assert.deepEqual(await requests(), [0]);
  await master.ask('rejectGuildRequest', { request_cNo: naru.cNo });
  assert.ok(await naru.receive('rejectGuildCharacter'));
  assert.deepEqual(await requests(), [1]);
  await master.refuses('acceptGuildRequest', { request_cNo: naru.cNo });
  await naru.ask('deleteMyRequestGuild', { guildNo: master.guildNo });
  assert.deepEqual(await requests(), []);
  await naru.ask('requestJoinGuild', { guildNo: master.guildNo });
  await naru.request('characterSelect', 'removeCharacter', { slotNo: 1 });
  assert.deepEqual((await master.ask('getGuildRequestList')).requestList, []);
});

test('a lone player finds guilds that answer, and members for a guild of their own', async () => {
  const player = await join('garam', { gold: 20000, diamond: 19 });
  const { guildList } = await player.ask('getGuildRecruitList');
  assert.ok(guildList.length >= 3);
  const [{ g_no }] = (await player.ask('searchGuild', { searchText: 'oak' })).guildList;
  assert.equal((await player.ask('getGuildDetail', { guildNo: g_no })).guild.c_name, 'Oakley');
  await player.ask('requestJoinGuild', { guildNo: g_no });
  now += MINUTE;
  assert.equal((await player.receive('acceptGuildCharacter')).guildInfo.g_no, g_no);
  const said = [await player.receive('chatMsg'), await player.receive('chatMsg')];
  assert.deepEqual([said[0].msgType, said[0].msg], ['GUILD_SYSTEM', 'garam joined.']);
  assert.equal(said[1].msgType, 'GUILD_CHAT');
  const names = (await people(player)).map(([name]) => name);
  assert.ok(names.includes('Oakley') && names.includes('garam'));

  await player.ask('dropOutGuild');
  await player.ask('createGuild', { guildName: 'Dawn', emblem: JSON.stringify(EMBLEM) });
  assert.equal((await player.ask('recruitGuild', { type: 'cash' })).result, -1);
  assert.equal((await player.ask('recruitGuild', { type: 'free' })).result, 1);
  await player.refuses('recruitGuild', { type: 'free' });
  player.take('getBadgeInfo');
  now += MINUTE;
  assert.equal((await player.receive('getBadgeInfo')).guildReqCount, 1);
  const { requestList } = await player.ask('getGuildRequestList');
  assert.equal((await player.ask('acceptGuildRequest', { request_cNo: requestList[0].c_no })).result, 1);
});

test('invented guilds and their people are called and found as each region speaks', async () => {
  const player = await join('naru1');
  const [{ g_no: guildNo }] = (await player.ask('searchGuild', { searchText: 'ironoak' })).guildList;
  for (const [region, letters] of [
    [0, /^[가-힣 !,.0-9]+$/],
    [1, /^[A-Za-z !,.0-9]+$/],
  ]) {
    const visitor = new Client(server.regions[region]);
    clients.push(visitor);
    await visitor.enter(`visitor${region}`);
    const looks = { slotNo: 1, cName: `visitor${region}`, jNo: 1 };
    visitor.cNo = (await visitor.request('characterSelect', 'createCharacter', looks)).character.c_no;
    const { guild } = await visitor.request('guild', 'getGuildDetail', { guildNo });
    for (const key of ['g_name', 'c_name', 'g_notice', 'g_intro']) assert.match(guild[key], letters);
  }
  const taken = await player.request('characterSelect', 'createCharacter', { slotNo: 2, cName: '북극성', jNo: 1 });
  assert.equal(taken.result, 0);
});

test('victories feed the guild with taxes, and the contest of the weekend with points', () => {
  const store = new Store();
  const data = new GameData('en', store);
  migrate(store, data);
  const game = { store, data, clock: () => now, players: new Set(), accounts: { all: store.data.accounts } };
  endContest(game);

  const last = rankGuilds(game).at(-1).guild;
  const [{ character, account }, idler, veteran] = membersOf(last, store);
  for (const one of [character, idler.character, veteran.character]) one.isInvented = false;
  Object.assign(veteran.character.guild, { g_rankPoint: 50, contest: store.data.contest - 1 });
  const [exp, level] = [last.exp, guildRecord(last, data).g_level];
  character.guild.g_taxRate = 50;
  const win = () => earnTogether(character, { exp: 100, gold: 30000 }, { ...game, dungeon: data.dungeon(16) });
  const { gold, guildExp } = win();
  assert.equal(gold, guildExp);
  assert.ok(gold > 15000, 'the skill for gold counts');
  assert.equal(last.exp, exp + guildExp);
  assert.ok(guildRecord(last, data).g_level > level);
  assert.notEqual(rankGuilds(game)[0].guild, last, 'a single battle does not win it');
  assert.ok(rankGuilds(game).every(({ points }) => points > 0));
  for (let i = 0; i < 40; i++) win();
  assert.equal(rankGuilds(game)[0].guild, last);

  now += 24 * 60 * MINUTE;
  endContest(game);
  endContest(game);
  assert.deepEqual(
    account.mail.map(({ itemNo, count }) => [itemNo, count]),
    [
      [107, 1],
      [8, 100],
      [7, 1600],
    ],
  );
  for (const one of [idler, veteran]) assert.deepEqual(one.account.mail ?? [], [], 'no points in it, no prize');
  const points = character.guild.g_rankPoint;
  win();
  assert.equal(character.guild.g_rankPoint, points, 'no contest, no points');
});

test('members of both regions hear of each other in their own languages', async () => {
  const master = await found();
  const friend = await join('naru', {}, 0);
  await friend.ask('requestJoinGuild', { guildNo: master.guildNo });
  const asked = await master.receive('getBadgeInfo');
  assert.deepEqual([asked.guildReqCount, asked.purchaseEventInfo.title], [1, 'Diamond Festival']);
  await master.ask('acceptGuildRequest', { request_cNo: friend.cNo });
  master.take('updateGuildPeople');
  await friend.ask('enterVillage', {}, 'village');
  await master.ask('enterVillage', {}, 'village');
  assert.equal((await master.receive('updateGuildPeople')).access_time, 'just now');
  assert.equal((await friend.receive('updateGuildPeople')).access_time, '방금');
});

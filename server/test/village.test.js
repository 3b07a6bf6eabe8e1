import assert from 'node:assert/strict';
import { afterEach, beforeEach, test } from 'node:test';

import { GameData } from '../gameData.js';
import { startServer } from '../server.js';
import { Store } from '../store.js';
import { Client } from '../support/client.js';
import { BUILDING } from '../village/structures.js';

const HOT_FRIDAY = new Date(2026, 11, 25, 12, 0, 1).getTime();
let server, clients, now;

beforeEach(async () => {
  clients = [];
  now = HOT_FRIDAY - 2000;
  server = await startServer({ quiet: true, control: true, skipTutorial: true, clock: () => now, random: () => 0 });
});

afterEach(async () => {
  clients.forEach((client) => client.close());
  await server.close();
});

/** A player in the village; `ask` sends a request as the game does. */
async function join(id, { region = 0, ...members } = {}) {
  const client = new Client(server.regions[region]);
  clients.push(client);
  await client.enter(id);
  const created = { slotNo: 1, cName: id, jNo: 1 };
  const { character } = await client.request('characterSelect', 'createCharacter', created);
  await client.control('account', { id, ...members });
  client.cNo = character.c_no;
  client.ask = (mKey, sKey, params, replyKey) =>
    client.request(mKey, sKey, { cNo: client.cNo, ...params }, replyKey ?? sKey);
  await client.ask('village', 'enterVillage');
  return client;
}

test('a building grows for whoever pays, up to its last grade', async () => {
  const player = await join('hero1', { gold: 2000, diamond: 60 });
  const upgrade = (structureNo, costType) => player.ask('village', 'upgradeStructure', { structureNo, costType });
  const grade = async () => (await player.ask('village', 'getStructureList')).structureList[1].s_grade;
  const built = await upgrade(1, 'gold');
  assert.deepEqual([built.result, built.gold, built.diamond], [1, 0, 60]);
  assert.equal((await upgrade(1, 'gold')).msg, '골드가 부족해요.');
  assert.equal((await upgrade(1, 'diamond')).diamond, 0);
  assert.equal(await grade(), 3);
  for (const [no, type] of [
    [11, 'gold'],
    [1, 'seal'],
    [99, 'gold'],
    ['1', 'gold'],
    [10, 'gold'],
  ])
    assert.equal((await upgrade(no, type)).result, 0, `${no} for ${type}`);

  await player.control('account', { id: 'hero1', gold: 1e6 });
  for (let i = 0; i < 3; i++) await upgrade(1, 'gold');
  assert.equal(await grade(), 5);
  assert.equal((await player.ask('village', 'getStructureList')).structureList[2].s_grade, 1);
});

const GRADES = {
  kr: ['일반', '고급', '희귀', '영웅', '전설'],
  en: ['Normal', 'Fine', 'Rare', 'Heroic', 'Legendary'],
};

test('each grade of a building has its price, and a description of what it does', () => {
  for (const language of ['kr', 'en'])
    for (const structure of new GameData(language, new Store()).structures) {
      const { s_no, s_name, s_maxGrade, s_costList, s_descList, effect } = structure;
      if (s_no === BUILDING.arena) continue; // it lists its rules there
      assert.deepEqual([s_costList.length, s_descList.length], [s_maxGrade, s_maxGrade], s_name);
      effect?.forEach((value, i) => {
        const plain = GRADES[language].reduce((text, name, no) => text.replace(name, no + 1), s_descList[i]);
        const numbers = plain.match(/\d+/g).map(Number);
        assert.deepEqual(numbers, [value].flat(), s_descList[i]);
      });
    }
});

test('every reward is an item that there is', () => {
  const data = new GameData('kr', new Store());
  const rewards = [...data.quests, ...data.bingoRewards, ...data.achievements.flatMap((one) => one.rewards)];
  for (const { itemNo, count } of rewards) assert.ok(data.item(itemNo) && count > 0, `item ${itemNo}`);
});

test('badges follow what happens', async () => {
  const player = await join('hero1', {
    mail: [
      { itemNo: 1, count: 1 },
      { itemNo: 2, count: 1, isRead: true },
    ],
  });
  const badges = async (type) => player.ask('village', 'getBadgeInfo', { type });
  const before = await badges('all');
  assert.equal(before.newPostCount, 1);
  assert.deepEqual(
    before.achievementCountList.map(({ cnt }) => cnt),
    [0, 0, 0, 0, 0],
  );
  assert.equal(before.dailyMissionInfo.length, new GameData('kr', new Store()).gameConfig.maxDailyMissionCnt);
  assert.match(before.purchaseEventInfo.bannerUrl, /^http/);

  await player.ask('common', 'chatMsg', { msg: '안녕', msgType: 'NORMAL_CHAT' });
  const push = await player.receive('achievementComplete');
  assert.deepEqual(
    [push.mKey, push.achievementType, push.msg],
    ['notification', 'DAILY', '채팅으로 인사하기'],
  );
  await player.ask('common', 'chatMsg', { msg: '안녕', msgType: 'NORMAL_CHAT' });
  assert.deepEqual(player.take('achievementComplete'), [], 'congratulated once');
  const after = await badges('achievement');
  assert.equal(after.achievementCountList[0].cnt, 1);
  const done = (info) => info.dailyMissionInfo.filter(({ isComplete }) => isComplete).length;
  assert.equal(done(after), 1);

  now += 24 * 60 * 60 * 1000;
  assert.equal(done(await badges('achievement')), 0, 'a new day brings new missions');
  assert.ok((await player.request('village', 'getBadgeInfo', { type: 'purchase' })).purchaseEventInfo);
  assert.equal((await badges('toString')).result, 0);
});

test('rewards are received once, when they are earned', async () => {
  const player = await join('hero1');
  const bag = async () => (await player.ask('common', 'getInvenList')).invenItemList;
  const count = async (no) => (await bag()).find((item) => item.i_no === no)?.i_cnt ?? 0;

  const quest = await player.ask('common', 'getQuestInfo');
  assert.deepEqual([quest.receive_level, quest.itemInfo.i_no, quest.itemInfo.i_cnt], [2, 51, 10]);
  assert.equal((await player.ask('common', 'receiveQuestItem')).result, 0);
  const potions = await count(51);
  await player.control('character', { no: player.cNo, level: 2 });
  assert.equal((await player.ask('common', 'receiveQuestItem')).receive_level, 3);
  assert.equal(await count(51), potions + 10);
  assert.equal((await player.ask('common', 'receiveQuestItem')).result, 0);
  await player.control('character', { no: player.cNo, level: 30, questsDone: 10 });
  assert.equal((await player.ask('common', 'receiveQuestItem')).receive_level, -1);

  const receive = () => player.ask('achievement', 'getAchievementReward', { achNo: 5, achType: 'DAILY' });
  assert.equal((await receive()).result, 0);
  await player.ask('common', 'chatMsg', { msg: '안녕', msgType: 'NORMAL_CHAT' });
  const mission = async () =>
    (await player.ask('achievement', 'getAchievementList', { type: 1 })).achievementList.find(
      ({ ach_no: no }) => no === 5,
    );
  const { rewardList, ...shown } = await mission();
  assert.deepEqual([shown.currentCnt, shown.isComplete, shown.isReceived], [1, 1, 0]);
  assert.deepEqual((await receive()).itemInfoList, rewardList);
  assert.equal(await count(49), rewardList[0].i_cnt);
  assert.equal((await receive()).result, 0);
  assert.equal((await mission()).isReceived, 1);
});

test('everybody hears when a hot time begins, and of the new day', async () => {
  const players = [await join('hero1'), await join('hero2', { region: 1 })];
  now = HOT_FRIDAY;
  const told = await Promise.all(players.map((player) => player.receive('hotTime')));
  assert.deepEqual(
    told.map(({ msg }) => msg),
    ['핫타임이 시작되었어요! 특수재료 획득률 UP', 'Hot time has begun! More Special Materials'],
  );
  now += 12 * 60 * 60 * 1000;
  const { gameConfig } = await players[0].receive('changeTodayChallenge');
  assert.equal(gameConfig.todayChallenge.d_no, new GameData('kr', new Store()).todayChallenge(now).d_no);
  assert.equal((await players[0].ask('village', 'getServerTime', {}, 'serverTime')).time, 'Sat Dec 26 2026 00:00:01');
});

test('the guild sees on its map who comes and goes', async () => {
  const guild = { g_no: 7, g_name: 'Dawn' };
  const [garam, naru] = [await join('garam'), await join('naru1')];
  for (const { cNo } of [garam, naru]) await garam.control('character', { no: cNo, guild });
  const online = async () =>
    (await garam.ask('guild', 'getGuildPeopleForVillageMap')).guildPeople.map((one) => [one.c_name, one.is_online]);
  assert.deepEqual(await online(), [
    ['garam', 1],
    ['naru1', 1],
  ]);
  await naru.request('characterSelect', 'getUserCharacters', { page: 0 });
  const left = await garam.receive('updateGuildPeople');
  assert.deepEqual([left.type, left.cNo, left.isOnline], ['update', naru.cNo, 0]);
  assert.deepEqual(await online(), [
    ['garam', 1],
    ['naru1', 0],
  ]);
  await naru.ask('village', 'enterVillage');
  assert.equal((await garam.receive('updateGuildPeople')).isOnline, 1);
  const whereIsNaru = async () => (await garam.receive('updateGuildPeople')).channelNo;
  await naru.ask('dungeonLobby', 'enterDungeonLobby', { channelNo: 2 });
  assert.equal(await whereIsNaru(), 2);
  await naru.ask('village', 'enterVillage');
  assert.equal(await whereIsNaru(), 0);
  await garam.control('character', { no: naru.cNo, skins: [9] });
  await naru.ask('characterInfo', 'equipCharacterSkin', { skinNo: 9 });
  assert.equal((await garam.receive('updateGuildPeople')).cJobSkin, 9);
  naru.close();
  assert.equal((await garam.receive('updateGuildPeople')).isOnline, 0);
});

test('the bingo board takes one number a day and rewards its lines by mail', async () => {
  const player = await join('hero1', { diamond: 0 });
  const info = () => player.ask('bingo', 'getBingoInfo');
  for (const no of [1, 2, 3, 4, 5]) {
    const board = await info();
    assert.deepEqual([board.isAvailable, board.bingoInfo.check_reward.length], [1, 11]);
    for (const lines of [[0], ['length'], 0])
      assert.equal((await player.ask('bingo', 'getBingoReward', { rewardIndexList: lines })).result, 0);
    assert.equal((await player.ask('bingo', 'checkBingo', { selectNumber: -1 })).selectNumber, no);
    assert.equal((await player.ask('bingo', 'checkBingo', { selectNumber: -1 })).result, 0);
    if (no < 5) now += 24 * 60 * 60 * 1000;
  }
  const { bingoInfo, isAvailable } = await info();
  assert.deepEqual([isAvailable, bingoInfo.remain_date, bingoInfo.until], [0, 2, '2026-12-31']);
  assert.deepEqual(
    bingoInfo.check_reward.map(({ isClear }) => isClear),
    [1, ...Array(10).fill(0)],
  );
  for (let i = 0; i < 2; i++)
    assert.equal((await player.ask('bingo', 'getBingoReward', { rewardIndexList: [0] })).result, 1);
  assert.equal((await player.ask('village', 'getBadgeInfo', { type: 'post' })).newPostCount, 1);
  now += 3 * 24 * 60 * 60 * 1000;
  assert.deepEqual((await info()).bingoInfo.check_numbers, []);

  // A line that nobody has claimed by the end of the month is paid all the same.
  for (let day = 0; day < 5; day++) {
    await player.ask('bingo', 'checkBingo', { selectNumber: -1 });
    now += 24 * 60 * 60 * 1000;
  }
  now += 31 * 24 * 60 * 60 * 1000;
  await info();
  assert.equal((await player.ask('village', 'getBadgeInfo', { type: 'post' })).newPostCount, 2);
});

test('the push switches stand at the next login as they were left', async () => {
  const player = await join('hero1');
  const { userNo, userId: id, st } = player.login;
  const switches = async () => {
    const { notice, postBox } = await player.gameLogin({ id, userNo, st, pushKey: 'key' });
    return [notice, postBox];
  };
  assert.deepEqual(await switches(), [true, true]);
  await player.ask('common', 'pushOnOff', { type: 'postBox' });
  assert.deepEqual(await switches(), [true, false]);
  assert.equal((await player.ask('common', 'pushOnOff', { type: '__proto__' })).result, 0);
});

test('a notice is new for a week, and leads to a whole address', async () => {
  const player = await join('hero1');
  const { noticeList } = await player.request('common', 'getNoticeList');
  assert.deepEqual(
    noticeList.map((one) => one.is_new),
    [1, 1, 1, 0],
  );
  assert.equal(noticeList[0].r_link, '');
  assert.equal((await fetch(noticeList[3].r_link)).status, 200);
});

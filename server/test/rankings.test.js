import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';

import battleCommon from '../battleCommon/requests.js';
import { weekNumber, weekStart } from '../calendar.js';
import common from '../common/requests.js';
import { awardRankings } from '../honor/awards.js';
import { SHOWN_WEEKS } from '../honor/clears.js';
import { earnHonor } from '../honor/honor.js';
import honor from '../honor/requests.js';
import { migrate } from '../migration.js';
import { GOLD_POUCH } from '../post/mail.js';
import post from '../post/requests.js';
import { ask, createGame, createPlayer } from '../support/directPlayer.js';

const WEDNESDAY = new Date(2026, 11, 23, 10).getTime();
const DAY = 24 * 60 * 60 * 1000;
let game, me, friend;

beforeEach(() => {
  game = createGame({ now: WEDNESDAY });
  game.address = '';
  migrate(game.store, game.data);
  [me, friend] = ['Garam', 'Naru'].map((name) => Object.assign(createPlayer(game, name), { send() {} }));
});

/** The challenge, won after some seconds. */
function clear(seconds, ...players) {
  const { d_no: dungeonNo } = game.data.todayChallenge(game.now);
  const kind = { isChallenge: true };
  const fighters = players.map((player) => ({ account: player.account, character: player.character, player }));
  const battle = game.battles.create({ dungeonNo, data: game.data, fighters, kind });
  Object.assign(battle, { isCleared: true, clearTime: seconds * 1000, eventPoints: 5 });
  const reply = ask(players[0], battleCommon.dungeonClear, { roomNo: battle.no });
  players.forEach((player) => game.battles.sendHome(game.battles.find(player.account)));
  return reply.clearNo;
}

const records = (player, interval = 0) => ask(player, honor.getPastDungeonRankList, { interval });

test('the fastest clears of the week are ranked, each team once and as it was then', () => {
  const before = records(me);
  assert.ok(before.rankList.length > 0, 'a lone player finds company');
  assert.equal(before.myTeamInfo, null);

  const clearNo = clear(1.5, me, friend);
  clear(62.3, me);
  clear(40, me, friend);
  me.character.level = 20;
  const { rankList, myTeamInfo, dungeonNo } = records(me);
  assert.equal(rankList.length, before.rankList.length + 2);
  assert.equal(dungeonNo, game.data.todayChallenge(game.now).d_no);
  assert.deepEqual(ask(me, honor.getTodayDungeonRankList), records(me));
  assert.deepEqual([myTeamInfo.rank, myTeamInfo.clear_no, myTeamInfo.clear_time], [1, clearNo, '00 : 01 . 5']);
  assert.deepEqual(
    rankList[0].characterList.map(({ c_name, c_level, owner }) => [c_name, c_level, owner]),
    [
      ['Garam', 1, 1],
      ['Naru', 1, 0],
    ],
  );
  const stranger = createPlayer(game, 'Dana');
  for (const { clear_no, characterList } of rankList) {
    const { c_no, c_name } = characterList.at(-1);
    const { characterInfo } = ask(stranger, honor.getRankCharacterDetailInfo, { clearNo: clear_no, request_cNo: c_no });
    assert.equal(characterInfo.c_name, c_name);
    assert.ok(Array.isArray(characterInfo.itemList));
  }

  for (const interval of [-1, SHOWN_WEEKS, 0.5, '1', null]) assert.equal(records(me, interval), 'badRequest');
  assert.equal(records(me, 1).myTeamInfo, null);
  game.now += 7 * DAY;
  assert.equal(records(me, 1).myTeamInfo.clear_no, clearNo);
  assert.equal(records(me).myTeamInfo, null);
});

test('gear in a clear stays as it was, whatever its owner makes of it', () => {
  const worn = { rNo: game.store.nextNo(), no: 13, count: 1, slotNo: -1, enchant: 3 };
  me.character.items = [worn];
  const clearNo = clear(1.5, me);
  worn.enchant = 9;
  for (const player of [me, friend]) {
    const { characterInfo } = ask(player, honor.getRankCharacterDetailInfo, { clearNo, request_cNo: me.character.no });
    const [{ r_no: rNo, i_no: iNo }] = characterInfo.itemList;
    assert.equal(ask(player, common.getItemInfo, { rNo, iNo }).itemInfo.i_enchant, 3);
    assert.equal(ask(player, common.getItemInfo, { rNo: worn.rNo, iNo }).itemInfo.i_enchant, 9);
  }
});

test('honor is ranked by the week, page by page and around a place of its own', () => {
  const list = (type, limit = 20) => ask(me, honor.getHonorRankList, { limit, type });
  assert.equal(list('myRank').notFound, 1);
  earnHonor(me.character, 1, game.now);
  earnHonor(me.character, 1, game.now);
  assert.equal(me.character.honorPoint, 2);
  const pages = [20, 40, 60].flatMap((limit) => list('thisWeek', limit).honorRankList);
  assert.deepEqual(
    pages.map(({ c_rank }) => c_rank),
    pages.map((_, i) => i + 1),
  );
  const last = pages.at(-1);
  assert.deepEqual([last.c_name, last.c_honorPoint], ['Garam', 2]);
  assert.deepEqual(list('myRank').honorRankList.at(-1), last);
  assert.equal(list('pastMyRank').notFound, 1);
  game.now += 7 * DAY;
  assert.equal(list('pastMyRank').honorRankList.at(-1).c_honorPoint, 2);
  assert.equal(list('myRank').notFound, 1);
  for (const [type, limit] of [['constructor', 20], ['past', 0], ['past', '20']])
    assert.equal(list(type, limit), 'badRequest');
});

test('the hunt counts what bosses drop; without one, experience does', () => {
  const list = () => ask(me, honor.getPrivateRankList);
  assert.equal(list().myRankInfo, null);
  clear(50, me);
  clear(50, me);
  const { myRankInfo, eventInfo, rankList } = list();
  assert.equal(myRankInfo.c_eventPoint, 10);
  assert.equal(eventInfo.begin_date, '2026-12-21');
  assert.ok(rankList.length > 1);
  game.now += 2 * DAY;
  const idle = list();
  assert.equal(idle.eventInfo, null);
  assert.ok(idle.rankList[0].c_exp >= idle.rankList[1].c_exp && idle.myRankInfo.rank > 1);
});

test('the best of a week find their prizes in the mail, once', () => {
  awardRankings(game);
  clear(1, me);
  earnHonor(friend.character, 5000, game.now);
  awardRankings(game);
  assert.equal(me.account.mail, undefined);
  game.now = weekStart(weekNumber(game.now) + 1);
  for (let i = 0; i < 3; i++) awardRankings(game);
  const { challenge, honor: honorEvent } = game.data.events;
  const prizes = ({ account }) => account.mail.map(({ itemNo }) => itemNo);
  const items = (numbers) => numbers.map((no) => game.data.rankRewards.find((one) => one.reward_no === no).itemNo);
  assert.deepEqual(prizes(me).slice(0, 3), [...items(challenge.reward.gold), GOLD_POUCH]);
  assert.deepEqual(prizes(friend), [...items(honorEvent.reward.gold), GOLD_POUCH]);
  const titles = ask(friend, post.getPostList, { limit: 10 }).postList.map(({ title }) => title);
  assert.ok(titles.some((title) => title.startsWith('Altar of Honor: place 1#')));
});

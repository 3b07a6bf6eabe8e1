import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';

import { announceReturns } from '../fring/adventures.js';
import fring from '../fring/requests.js';
import { ask as request, createGame, createPlayer } from '../support/directPlayer.js';
import { badgeInfo } from '../village/counters.js';

const [EGG, BERRY, SWORD] = [48, 49, 10];
const [MEADOW, SHORE, HERO_DUNGEON] = [1, 4, 13];
const [FLUFF, BABY_DRAGON] = [1, 12];
const MINUTE = 60000;
let game, player;

beforeEach(() => {
  game = createGame({ now: Date.UTC(2026, 0, 1) });
  player = createPlayer(game, 'Hero');
  player.playing = player.character;
});

const ask = (sKey, params) => request(player, fring[sKey], params);
const luck = (...numbers) => (game.random = () => numbers.shift() ?? 0.5);
const state = () => structuredClone([player.account, player.character]);
const list = () => ask('getFringInfo').fringList;

function lay(...items) {
  player.character.items = items.map(([no, count = 1], i) => ({ rNo: game.store.nextNo(), no, count, slotNo: i + 1 }));
  return player.character.items.map(({ rNo }) => rNo);
}
function keep(no, more = {}) {
  const own = { rNo: game.store.nextNo(), no, grade: no === BABY_DRAGON ? 5 : 1, exp: 0, ...more };
  (player.character.frings ??= []).push(own);
  return own.rNo;
}

test('an egg shows who is inside, whoever looks again, and becomes that fring', () => {
  const [egg, berry, sword] = lay([EGG, 2], [BERRY], [SWORD]);
  luck(0.99, 0, 0, 0);
  const { summonInfo, summonPrice } = ask('getSummonInfo', { rNo: egg });
  assert.equal(summonInfo.f_grade, 5);
  assert.deepEqual(ask('getSummonInfo', { rNo: egg }).summonInfo, summonInfo);
  assert.equal(ask('summon', { rNo: egg }), 'noGold');
  player.account.gold = summonPrice;
  assert.equal(ask('summon', { rNo: egg }).gold, 0);
  assert.deepEqual(
    list().map(({ f_no, f_level }) => [f_no, f_level]),
    [[summonInfo.f_no, 1]],
  );
  assert.equal(player.character.items[0].count, 1);
  for (const rNo of [berry, sword]) assert.equal(ask('getSummonInfo', { rNo }), 'notEgg');
  assert.equal(ask('getSummonInfo', { rNo: egg }).summonInfo.f_grade, 1);
});

test('a fring eats as much as it needs, and grows as announced', () => {
  const [berries, sword] = lay([BERRY, 1000], [SWORD]);
  const fringRNo = keep(FLUFF, { exp: 17000 });
  const { afterFring, foodCnt } = ask('feedFringInfo', { rNo: berries, fringRNo });
  assert.deepEqual([afterFring.f_level, afterFring.f_exp, foodCnt], [30, 18020, 26]);
  assert.equal(list()[0].f_exp, 17000);
  assert.deepEqual(ask('feedFring', { rNo: berries, fringRNo }), { rewardExp: 1020, isLevelUp: 1, afterFring });
  assert.equal(player.character.items[0].count, 974);
  assert.equal(ask('feedFring', { rNo: berries, fringRNo }), 'fringGrown');
  assert.equal(ask('feedFring', { rNo: berries, fringRNo: 1 }), 'fringGone');
  assert.equal(ask('feedFringInfo', { rNo: sword, fringRNo: keep(FLUFF) }), 'notFringFood');
});

test('grown frings are reborn in the next grade, the last ones leave diamonds', () => {
  const young = keep(FLUFF, { exp: 18019 });
  const grown = keep(FLUFF, { exp: 18020 });
  const last = keep(BABY_DRAGON, { exp: 102100 });
  assert.equal(ask('upgradeFring', { rNo: young }), 'fringNotGrown');
  const { f_grade, f_level } = ask('upgradeFring', { rNo: grown }).fringInfo;
  assert.deepEqual([f_grade, f_level], [2, 1]);
  assert.deepEqual(ask('upgradeFring', { rNo: last }), { isDelete: 1, gold: 1000, diamond: 200, seal: 0 });
  assert.equal(list().length, 2);
});

test('an adventure goes on by itself and can be collected once, when it is over', () => {
  const rNo = keep(FLUFF);
  const at = (dNo, type = 'DUNGEON') => ask('getFringDetail', type === 'FRING' ? { type, rNo } : { type, dNo, rNo });
  assert.deepEqual([at(MEADOW).defaultRate, at(MEADOW).successRate], [90, 100]);
  assert.ok(at(SHORE).successRate < 90);
  ask('exploreFring', { rNo, dNo: MEADOW });
  const [{ adv_no: advNo, d_no, is_complete }] = list();
  assert.deepEqual([d_no, is_complete], [MEADOW, 0]);
  assert.equal(ask('getFringDetail', { type: 'DUNGEON', dNo: MEADOW }).fringInfo.r_no, rNo);
  assert.equal(ask('exploreFring', { rNo, dNo: SHORE }), 'fringAway');
  assert.equal(ask('exploreReward', { advNo }), 'adventureRuns');

  game.now += 30 * MINUTE;
  assert.equal(list()[0].is_complete, 1);
  const told = [];
  player.send = (message) => told.push(message.addFring);
  game.players = [player];
  announceReturns(game);
  announceReturns(game);
  assert.deepEqual(told, [1]);
  player.character = null;
  assert.equal(badgeInfo(player, 'fring', { ...game, data: { events: {} } }).fringCompleteCnt, 1);
  player.character = player.playing;

  const reply = ask('exploreReward', { advNo });
  assert.deepEqual([reply.fringInfo.f_exp, reply.fringInfo.is_success, reply.fringInfo.adv_no], [0, 1, advNo]);
  assert.deepEqual([reply.rewardExp, reply.isLevelUp, reply.isInvenOpen], [50, 1, 0]);
  assert.equal(reply.rewardList.length, 3);
  assert.equal(reply.gold, 1000 + reply.rewardList[0].i_cnt);
  assert.equal(ask('exploreReward', { advNo }), 'adventureOver');
  assert.deepEqual([list()[0].adv_no, list()[0].d_no, list()[0].f_exp], [0, 0, 50]);
});

test('what finds no room waits, and is taken one by one', () => {
  const rNo = keep(FLUFF);
  player.character.items = Array.from({ length: 20 }, (_, i) => ({ rNo: i + 1, no: SWORD, count: 1, slotNo: i + 1 }));
  ask('exploreFring', { rNo, dNo: MEADOW });
  const advNo = list()[0].adv_no;
  game.now += 30 * MINUTE;
  const reply = ask('exploreReward', { advNo });
  assert.deepEqual([reply.isInvenOpen, reply.rewardList, reply.gold], [1, undefined, 1000]);
  assert.equal(list()[0].f_exp, 50);
  const { rewardList } = ask('exploreRewardInvenList', { advNo });
  const take = (i) => ask('getExploreRewardItem', { advNo, rewardNo: rewardList[i].rewardNo });
  assert.equal(take(0).gold, 1000 + rewardList[0].i_cnt);
  assert.deepEqual([take(0), take(1)], ['itemGone', 'bagFull']);
  player.character.items.pop();
  assert.ok(take(1).gold);
  assert.equal(ask('exploreRewardInvenList', { advNo }).rewardList.length, rewardList.length - 2);
  assert.deepEqual(ask('exploreRewardInvenList', {}).rewardList, []);
});

test('failure still teaches a fring a little', () => {
  player.character.level = 10;
  const rNo = keep(FLUFF);
  ask('exploreFring', { rNo, dNo: SHORE });
  game.now += 30 * MINUTE;
  luck(0.99);
  const reply = ask('exploreReward', { advNo: list()[0].adv_no });
  assert.deepEqual([reply.fringInfo.is_success, reply.rewardExp, reply.rewardList], [0, 29, []]);
});

test('an early return costs what is left, and no more than the player has seen', () => {
  player.character.level = 10;
  for (const [left, price] of [
    [59 / 60, 0],
    [9.99, 10],
    [10, 10],
    [11, 20],
  ]) {
    player.account.diamond = price;
    const rNo = keep(FLUFF);
    ask('exploreFring', { rNo, dNo: MEADOW });
    const advNo = list().at(-1).adv_no;
    game.now += (30 - left) * MINUTE;
    if (price > 0) assert.deepEqual(ask('finishNow', { advNo, price: price - 1 }), { refreshPrice: price });
    assert.equal(ask('finishNow', { advNo, price }).diamond, 0);
    assert.equal(ask('finishNow', { advNo, price }), 'adventureOver');
    ask('exploreReward', { advNo });
  }
});

test('as many frings go out as there are slots', () => {
  const frings = Array.from({ length: 5 }, () => keep(FLUFF));
  const send = (i, dNo = MEADOW) => ask('exploreFring', { rNo: frings[i], dNo });
  assert.deepEqual([send(0), send(1), send(2), send(3)], [{}, {}, {}, 'fringSlotsFull']);
  assert.equal(ask('addFringSlot').fring_slotCnt, 4);
  assert.deepEqual([send(3, SHORE), send(3, HERO_DUNGEON), send(3, 99)], ['lowLevel', 'dungeonClosed', 'dungeonClosed']);
  assert.deepEqual(send(3), {});
  player.account.diamond = 10000;
  while (typeof ask('addFringSlot') !== 'string');
  assert.equal(ask('getFringInfo').fring_slotCnt, 8);
});

test('a refused request has changed nothing', () => {
  const [sword] = lay([SWORD]);
  const rNo = keep(FLUFF);
  list();
  const before = state();
  for (const [sKey, params] of [
    ['summon', { rNo: sword }],
    ['summon', {}],
    ['feedFring', { rNo: sword, fringRNo: rNo }],
    ['upgradeFring', { rNo }],
    ['exploreFring', { rNo, dNo: 'x' }],
    ['finishNow', { advNo: 0, price: 0 }],
    ['exploreReward', {}],
    ['getFringDetail', { type: 'fring', rNo }],
  ])
    assert.equal(typeof ask(sKey, params), 'string', sKey);
  assert.deepEqual(state(), before);
});

import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';

import { giveRewards } from '../battle/rewards.js';
import common from '../common/requests.js';
import gamble from '../gamble/requests.js';
import { draw } from '../goods/consume.js';
import shop from '../shop/requests.js';
import { ask as request, createGame, createPlayer } from '../support/directPlayer.js';
import village from '../village/requests.js';
import { BUILDING } from '../village/structures.js';

const [SWORD, GOOD_SWORD, CAP, GEAR_CHEST, COIN_CHEST] = [10, 18, 26, 107, 50];
const [WEAPON_FOR_GOLD, ARMOR_FOR_SEALS, GOLD_PRIZE, COIN_CHESTS] = [5001, 5022, 5101, 5114];
const DAY = 24 * 60 * 60 * 1000;
const HANDLERS = { ...common, ...shop, ...gamble, ...village };
let game, player;

beforeEach(() => {
  game = createGame({ now: Date.UTC(2026, 11, 25, 3) });
  player = createPlayer(game, 'Hero');
});

const ask = (sKey, params) => request(player, HANDLERS[sKey], params);
const setClears = (clear) =>
  (player.character.achievements = { ever: { deeds: { clear }, announced: [], received: [] } });

function fillBag(count, owner) {
  const { character } = player;
  character.items = Array.from({ length: count }, (_, i) => ({
    rNo: game.store.nextNo(),
    no: CAP,
    count: 1,
    slotNo: i + 1,
  }));
  if (owner) character.items[0].owner = character.no;
  return character.items[0]?.rNo;
}

/** Everything that can be bought: the request, its price, and what a second one of the same kind says. */
const PURCHASES = [
  ['buyShopItem', () => ({ iNo: SWORD, count: 1 }), { gold: 100 }],
  ['buyShopItem', () => ({ iNo: COIN_CHESTS, count: 1 }), { seal: 15 }],
  ['buyGambleItem', () => ({ rNo: WEAPON_FOR_GOLD }), { gold: 500 }],
  ['buyGambleItem', () => ({ rNo: ARMOR_FOR_SEALS }), { seal: 15 }],
  ['dealOfDevil', () => ({ phaseNo: 1, type: 'diamond' }), { diamond: 50 }, 'dealOver'],
  ['dealOfDevil', () => ({ phaseNo: 1, type: 'seal' }), { seal: 4 }, 'dealOver'],
  ['buyEventShopItem', () => ({ type: 'ITEM', no: 110 }), { eventPoints: 120 }, 'soldOut'],
];
const PURSES = ['gold', 'diamond', 'seal', 'eventPoints'];

test('each purchase takes its price and gives its goods, or does neither', () => {
  for (const [sKey, params, price, secondTime] of PURCHASES) {
    const name = `${sKey} ${JSON.stringify(params())}`;
    const wallet = () => PURSES.map((purse) => player.account[purse]);
    const prepare = (items, lacking = 0) => {
      fillBag(items);
      ask('getDealOfDevilList');
      setClears(3);
      for (const purse of PURSES)
        player.account[purse] = (price[purse] ?? 0) * 2 - lacking * (purse in price ? price[purse] + 1 : 0);
      return [structuredClone(player.character.items), wallet()];
    };
    setClears(0);
    delete player.character.devilDeals;
    delete player.account.eventShop;

    const poor = prepare(0, 1);
    assert.match(ask(sKey, params()), /^no(Gold|Diamonds|Seals|EventPoints)$/, name);
    assert.deepEqual([player.character.items, wallet()], poor, name);

    const full = prepare(20);
    assert.equal(ask(sKey, params()), 'bagFull', name);
    assert.deepEqual([player.character.items, wallet()], full, name);

    prepare(0);
    assert.equal(typeof ask(sKey, params()), 'object', name);
    const paidOnce = PURSES.map((purse) => price[purse] ?? 0);
    assert.deepEqual([player.character.items.length, wallet()], [1, paidOnce], name);
    // The answer was lost, and the player asks again.
    const again = ask(sKey, params());
    if (secondTime) assert.deepEqual([again, wallet()], [secondTime, paidOnce], name);
    else assert.deepEqual(wallet(), [0, 0, 0, 0], name);
  }
});

test('the gambling den has a price for everything', () => {
  const numbers = [1, 2].flatMap((gambleNo) => ask('getGambleItemList', { gambleNo }).gambleItemList);
  assert.equal(new Set(numbers.map((one) => one.gambleNo)).size, numbers.length);
  for (const { gambleNo, i_price, i_no } of numbers) {
    assert.ok(i_price > 0 && !game.data.item(gambleNo), gambleNo);
    assert.equal(common.getItemInfo(player, { iNo: i_no }, game).itemInfo.i_no, i_no);
  }
});

test('whatever a shop offers can be bought as clients buy it', () => {
  const goods = [1, 2, 3].flatMap((shopNo) => ask('getSaleItemList', { shopNo }).shopItemList);
  const gambles = [1, 2].flatMap((gambleNo) => ask('getGambleItemList', { gambleNo }).gambleItemList);
  for (const offer of [...goods, ...gambles]) {
    fillBag(0);
    for (const purse of PURSES) player.account[purse] = 1_000_000;
    // Stacks are bought by number; a gamble that is no stack is drawn.
    const isDrawn = offer.gambleNo && !offer.i_isBundle;
    const answer = isDrawn
      ? ask('buyGambleItem', { rNo: offer.gambleNo })
      : ask('buyShopItem', { iNo: offer.gambleNo ?? offer.i_no, count: 1 });
    assert.equal(answer.buyItemList?.length, 1, `${offer.i_name}: ${answer}`);
  }
});

test('gambling gives what was drawn, and better things in a better building', () => {
  const drawn = (random, grade) => {
    player.account.structures = { [BUILDING.gambling]: grade };
    player.account.gold = 1000;
    game.random = random;
    const [prize] = ask('buyGambleItem', { rNo: GOLD_PRIZE }).buyItemList;
    assert.equal(player.account.gold, prize.i_cnt);
    return [prize.i_cnt, prize.rank];
  };
  assert.deepEqual(
    drawn(() => 0.999, 1),
    [350, 5],
  );
  assert.deepEqual(
    drawn(() => 0.016, 1),
    [3000, 2],
  );
  const rolls = [0.04, 0.999, 0.04, 0.999];
  assert.deepEqual(
    drawn(() => rolls.shift(), 1),
    [350, 5],
  );
  assert.deepEqual(
    drawn(() => rolls.shift(), 5),
    [1500, 3],
  );

  game.random = () => 0;
  player.account.gold = 500;
  const [sword] = ask('buyGambleItem', { rNo: WEAPON_FOR_GOLD }).buyItemList;
  assert.deepEqual([sword.i_no, sword.r_no > 0, sword.i_isUnknown], [GOOD_SWORD, true, undefined]);
  assert.deepEqual(
    draw(
      [
        [1, 'a'],
        [1, 'b'],
      ],
      () => 0.5,
    ),
    ['b'],
  );
  for (const rNo of [SWORD, COIN_CHESTS, 'x', undefined]) assert.equal(ask('buyGambleItem', { rNo }), 'notSold');
});

test('the devil deals in order, in time, and only with those who fight', () => {
  const open = () => ask('getDealOfDevilList').devilShopList.filter(({ isOpen }) => isOpen);
  const ready = () => ask('getBadgeInfo', { type: 'all' }).devilCompleteCnt;
  player.account.diamond = 1000;
  assert.deepEqual([open()[0].dv_no, open()[0].remainTime, ready()], [1, '3d 0h', 0]);
  const deal = (phaseNo) => ask('dealOfDevil', { phaseNo, type: 'diamond' });
  assert.equal(deal(1), 'dealNotReady');
  setClears(3);
  assert.equal(ready(), 1);
  assert.equal(deal(2), 'dealOver');
  assert.equal(deal(1).diamond, 950);
  assert.equal(player.goods.count(GEAR_CHEST), 1);
  assert.deepEqual([open()[0].dv_no, open()[0].clear_cnt, ready()], [2, 0, 0]);

  game.now += 3 * DAY - 90_000;
  assert.deepEqual([open()[0].time, open()[0].remainTime], [90, '0h 1m']);
  game.now += 90_000;
  setClears(30);
  assert.equal(deal(2), 'dealOver');
  assert.deepEqual([open()[0].dv_no, open()[0].clear_cnt], [1, 0]);
  for (const [phaseNo, clears] of [
    [1, 33],
    [2, 38],
    [3, 46],
    [4, 58],
  ]) {
    setClears(clears);
    assert.equal(typeof deal(phaseNo), 'object');
  }
  assert.deepEqual([open(), deal(5)], [[], 'dealNotReady']);
  assert.equal(ask('dealOfDevil', { phaseNo: 1, type: 'constructor' }), 'badRequest');
});

test("the devil's cube keeps bound gear for seals and frees it", () => {
  const rNo = fillBag(20, true);
  const [, unbound] = player.character.items;
  assert.equal(ask('getPriceDevilCube', { rNo: unbound.rNo }), 'notBound');
  assert.equal(ask('getPriceDevilCube', { rNo }).devilCubePrice, 1);
  assert.equal(ask('registerDevilCube', { rNo }), 'noSeals');
  player.account.seal = 3;
  assert.equal(ask('registerDevilCube', { rNo }).seal, 2);
  assert.equal(ask('registerDevilCube', { rNo }), 'itemGone');
  const { itemList, devil_cube: seals } = ask('getDevilCubeList');
  assert.deepEqual([itemList.map((item) => item.r_no), seals, player.goods.freeSlots.length], [[rNo], 2, 1]);
  assert.equal(ask('getDevilItemInfo', { rNo }).itemInfo.i_ownerNo, player.character.no);

  player.goods.add(SWORD);
  assert.equal(ask('takeoutDevilCube', { rNo }), 'bagFull');
  assert.equal(ask('getDevilCubeList').itemList.length, 1);
  fillBag(0);
  assert.deepEqual(ask('takeoutDevilCube', { rNo }), {});
  assert.equal(ask('takeoutDevilCube', { rNo }), 'itemGone');
  assert.equal(player.goods.record(player.goods.find(rNo)).i_ownerNo, 0);
});

test('event points come from dungeons and buy what the month has left', () => {
  const { account, character } = player;
  const battle = game.battles.create({ dungeonNo: 1, data: game.data, fighters: [{ account, character }] });
  Object.defineProperty(battle, 'outcome', { value: 'CLEAR' });
  battle.eventPoints = 6;
  giveRewards(battle, 1, game.store, null);
  assert.equal(ask('getEventShopInfo').eventItemCnt, 6);

  account.eventPoints = 1000;
  const badge = () => ask('getEventShopInfo').rewardList.find(({ type }) => type === 'BADGE');
  const { ach_no: no, eventPrice } = badge();
  assert.deepEqual(
    [badge().currentCnt, ask('buyEventShopItem', { type: 'BADGE', no }), badge().currentCnt],
    [0, {}, 1],
  );
  assert.equal(ask('buyEventShopItem', { type: 'BADGE', no }), 'soldOut');
  assert.equal(account.eventPoints, 1000 - eventPrice);
  fillBag(0);
  ask('buyEventShopItem', { type: 'ITEM', no: 110 });
  assert.equal(ask('buyEventShopItem', { type: 'ITEM', no: 110 }), 'soldOut');
  assert.equal(ask('buyEventShopItem', { type: 'ITEM', no: SWORD }), 'notSold');
  game.now += 31 * DAY;
  assert.deepEqual([ask('buyEventShopItem', { type: 'ITEM', no: 110 }), badge().currentCnt], [{}, 1]);
});

test('each of the other games pays once', () => {
  assert.equal(ask('receiveFreeDiamond', { pNo: 1 }).diamond, 110);
  assert.equal(ask('receiveFreeDiamond', { pNo: 1 }), 'noReward');
  assert.equal(ask('receiveFreeDiamond', { pNo: 99 }), 'noReward');
  assert.equal(player.account.diamond, 110);
  assert.deepEqual(
    ask('getFreeDiamondInfo').freeDiamondList.map(({ isReceived }) => isReceived),
    [1, 0, 0],
  );
  const { ko, en } = game.data.partnerGames;
  assert.deepEqual(
    ko.map(({ no, cnt, id }) => [no, cnt, id]),
    en.map(({ no, cnt, id }) => [no, cnt, id]),
  );
});

test('what the market gives exists', () => {
  const { data } = game;
  const given = [
    ...data.gambles.prizes.map(({ item }) => item),
    ...data.devilDeals.map(({ itemNo }) => itemNo),
    ...data.packages.flatMap(({ items }) => items.map(({ itemNo }) => itemNo)),
    ...data.events.shop.rewards.flatMap(({ itemNo }) => itemNo ?? []),
  ];
  assert.ok(given.includes(COIN_CHEST));
  for (const no of given) assert.ok(data.item(no), no);
  for (const offer of data.gambles.gear)
    for (const part of offer.parts)
      for (const [, grade] of offer.chances)
        for (const job of data.jobs)
          assert.ok(
            data.items.some(
              (kind) => kind.i_part === part && kind.i_grade === grade && [0, job.j_no].includes(kind.i_useJob),
            ),
            `${part} of grade ${grade} for ${job.j_name}`,
          );
});

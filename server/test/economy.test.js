import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';

import { bargainPrice, tendMarket } from '../auction/merchants.js';
import { COMMISSION, offersIn } from '../auction/offers.js';
import { giveRewards } from '../battle/rewards.js';
import { dismantle, synthesis } from '../enchant/crafting.js';
import { closeDeal } from '../gamble/devilDeals.js';
import { buyBoxes, gamble, isBox } from '../gamble/gambling.js';
import { consume, takeMaterial } from '../goods/consume.js';
import { IN_GOLD, salePrice } from '../goods/items.js';
import { Refusal } from '../refusal.js';
import { buy } from '../shop/shop.js';
import { createGame, createPlayer } from '../support/directPlayer.js';
import { BUILDING } from '../village/structures.js';

const ORES = [42, 43, 44];
const CRYSTALS = [313, 319, 326];
const TRIES = 200;
const RICH = 1e9;
const FULLY_BUILT = { [BUILDING.shop]: 5, [BUILDING.gambling]: 5, [BUILDING.smithy]: 4 };
let game, player, random;

beforeEach(() => {
  game = createGame({ now: Date.UTC(2026, 11, 25, 3) });
  player = createPlayer(game, 'Hero');
  player.character.level = 30;
  player.account.structures = FULLY_BUILT;
  // Always the same numbers.
  let state = 20261225;
  random = game.random = () => (state = (state * 48271) % 2147483647) / 2147483647;
});

/** What the player has after doing something, as [gold's worth of money, items]. Seals are never for sale. */
function outcomeOf(items, act) {
  const { account, character } = player;
  character.items = items.map((item, i) => ({ ...item, rNo: i + 1, slotNo: i + 1 }));
  Object.assign(account, { gold: RICH, diamond: RICH, seal: 0 });
  act(player.goods, 1);
  const money = account.gold - RICH + (account.diamond - RICH) * IN_GOLD.DIAMOND;
  return { money: account.seal > 0 ? Infinity : money, items: character.items };
}

/** What a player can make of a stack but sell it. */
const USES = [
  (goods, rNo) => consume(goods, rNo, { random, language: 'en' }),
  (goods, rNo) => dismantle(goods, rNo, random),
  (goods, rNo) => synthesis(goods, rNo, false, game),
  ...[...ORES, ...CRYSTALS].map((iNo) => (goods, rNo) => takeMaterial(goods, rNo, iNo)),
];
const PILE = 10;

const known = new Map();
/** The most gold that somebody can make of an item, whatever they do with it. */
function valueOf(item) {
  const key = `${item.no} ${item.enchant ?? 0}`;
  if (!known.has(key)) known.set(key, Math.max(soldFor(item), ...USES.map((use) => usedFor(item, use))));
  return known.get(key);
}

const soldFor = (item) => {
  const one = { ...item, count: 1 };
  const { money } = outcomeOf([one], (goods, rNo) => goods.sell(rNo, 1));
  const isTraded = game.data.item(item.no).i_canAuction;
  return Math.max(money, isTraded ? bargainPrice(one, game.data) * (1 - COMMISSION / 100) : 0);
};

const valueOfAll = ({ money, items }) => items.reduce((sum, item) => sum + valueOf(item) * item.count, money);

function usedFor(item, use) {
  const { i_isBundle, i_desc } = game.data.item(item.no);
  const pile = { ...item, count: i_isBundle ? PILE : 1 };
  let sum = 0;
  for (let i = 0; i < TRIES; i++) {
    let outcome;
    try {
      outcome = outcomeOf([pile], use);
    } catch (error) {
      if (error instanceof Refusal) return 0;
      throw error;
    }
    const left = outcome.items.find(({ rNo }) => rNo === 1);
    if (left?.count === pile.count) return 0;
    const used = pile.count - (left?.count ?? 0);
    sum += valueOfAll({ ...outcome, items: outcome.items.filter((one) => one !== left) }) / used;
  }
  return sum / TRIES;
}

/** Everything that is for sale, as [what it is, how it is bought]. */
function purchases() {
  const { data } = game;
  const { gear, prizes } = data.gambles;
  const inShop = data.items.filter(({ i_isSale }) => i_isSale);
  const mystery = gear.flatMap((one) => one.parts.map((_, i) => ({ ...one, no: one.firstNo + i })));
  const inDen = [...mystery, ...prizes].filter(({ priceType }) => priceType !== 'SEAL');
  return [
    ...inShop.map(({ i_no: no, i_name, i_useJob }) => [
      i_name,
      (goods) => {
        player.character.job = i_useJob || 1;
        buy(goods, no, 1);
      },
    ]),
    ...inDen.map(({ no }) => [no, (goods) => (isBox(no, data) ? buyBoxes(goods, no, 1) : gamble(goods, no, random))]),
    ...data.devilDeals.map(({ dv_no: phase, dv_title }) => [
      dv_title,
      (goods) => {
        player.character.achievements = { ever: { deeds: { clear: 99 }, announced: [], received: [] } };
        player.character.devilDeals = { phase, since: game.now, clears: 0 };
        closeDeal(goods, { phaseNo: phase, type: 'diamond' }, game.now);
      },
    ]),
  ];
}

test('nothing that is for sale can be turned into more gold than it costs', () => {
  for (const [name, purchase] of purchases()) {
    let sum = 0;
    for (let i = 0; i < TRIES; i++) sum += valueOfAll(outcomeOf([], purchase));
    assert.ok(sum < 0, `${name} brings ${Math.round(sum / TRIES)} gold each time`);
  }
  // What merchants bring changes all the time.
  for (let days = 0; days < 20; days++) {
    offersIn(game.store).length = 0;
    tendMarket(game);
    for (const { item, price } of offersIn(game.store)) {
      const value = valueOf(item) * item.count;
      assert.ok(value < price, `${game.data.item(item.no).i_name} +${item.enchant}: ${value} for ${price}`);
    }
  }
});

const CLEARS = 100;

/** What clears of a dungeon bring on average, in the hot time of that type if any. */
function clear(dungeon, bonus = null) {
  const { account, character } = player;
  const sum = { GOLD: 0, EXP: 0, MATERIAL: 0, ITEM: 0, sales: 0 };
  const grades = new Set();
  const battle = game.battles.create({ dungeonNo: dungeon.d_no, data: game.data, fighters: [{ account, character }] });
  Object.defineProperties(battle, { outcome: { value: 'CLEAR' }, random: { value: random } });
  for (let i = 0; i < CLEARS; i++) {
    Object.assign(character, { exp: 0, items: [] });
    const [{ exp, gold, items }] = giveRewards(battle, i + 1, game.store, bonus).entries;
    const kinds = items.map(({ no }) => game.data.item(no));
    sum.GOLD += gold;
    sum.EXP += exp;
    sum.MATERIAL += kinds.filter(({ i_no }) => CRYSTALS.includes(i_no)).length;
    sum.ITEM += kinds[0].i_grade;
    sum.sales += items.reduce((value, { count }, k) => value + salePrice(kinds[k]) * count, 0);
    grades.add(kinds[0].i_grade);
  }
  return { ...sum, grades };
}

test('what a clear brings is worth about as much as its gold, and more in its hot time', () => {
  const types = new Set(game.data.lists.hotTime.map(({ type }) => type));
  for (const dungeon of game.data.dungeons.filter(({ d_isEnable }) => d_isEnable)) {
    const { d_no: no, d_name } = dungeon;
    const usual = clear(dungeon);
    const part = usual.sales / usual.GOLD;
    assert.ok(part > 0.5 && part < 3, `${no} ${d_name}: finds are sold for ${part} times the gold`);
    assert.ok(usual.grades.size > 1, `${no} ${d_name} has finds of one grade`);
    for (const type of types) assert.ok(clear(dungeon, type)[type] > usual[type], `${no} ${d_name}: ${type}`);
  }
});

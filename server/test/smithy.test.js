import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';

import { battleStats } from '../characterInfo/stats.js';
import enchant from '../enchant/requests.js';
import { abilityOf } from '../goods/items.js';
import { ask as request, createGame, createPlayer } from '../support/directPlayer.js';

const [ORE, DUST, STONE, LINEN, STAR_SHARD] = [42, 43, 44, 1, 5];
const [SWORD, BETTER_SWORD, RUNE, RECIPE, BOOTS_RECIPE, FIRE, TICKET] = [10, 18, 33, 45, 46, 313, 206];
const WORN_HAND = -4;
let game, player;

beforeEach(() => {
  game = createGame();
  player = createPlayer(game, 'Hero');
  player.account.structures = { 4: 4 };
  Object.assign(player.account, { gold: 50000, diamond: 500 });
});

const ask = (sKey, params) => request(player, enchant[sKey], params);
const luck = (...numbers) => (game.random = () => numbers.shift() ?? 0.5);

/** Lays items into the bag, as [kind, count, what it has of its own], and returns their numbers. */
function lay(...items) {
  player.character.items = items.map(([no, count = 1, marks], i) => ({
    ...{ rNo: game.store.nextNo(), no, count, slotNo: i + 1 },
    ...marks,
  }));
  return player.character.items.map(({ rNo }) => rNo);
}
const materials = [
  [ORE, 500],
  [DUST, 500],
  [STONE, 500],
];
const find = (rNo) => player.character.items.find((item) => item.rNo === rNo);
const count = (no) => player.character.items.reduce((sum, item) => sum + (item.no === no ? item.count : 0), 0);
const state = () => structuredClone([player.account.gold, player.account.diamond, player.character.items]);

test('enchanting ends as luck, level and durability say', () => {
  const cases = [
    // level, durability, luck; condition, whether durability is used, what is left
    [0, 30, [0], 1, undefined, { enchant: 1 }],
    [2, 30, [0.99], 2, undefined, { enchant: 2 }],
    [4, 30, [0.99, 0.9], 3, 1, { enchant: 4, dura: 29 }],
    [4, 3, [0.99, 0.9], 3, 0, { enchant: 3, dura: 3 }],
    [8, 30, [0.99, 0.1, 0.9], 0, 1, { enchant: 8, dura: 29 }],
    [8, 3, [0.99, 0.1, 0.9], 0, 0, null],
    [8, 3, [0.99, 0.6, 0.9], 3, 0, { enchant: 7, dura: 3 }],
  ];
  for (const [level, dura, numbers, condition, duraUsed, left] of cases) {
    const [sword] = lay([SWORD, 1, { enchant: level, dura }], ...materials);
    luck(...numbers);
    const terms = ask('getEnchantInfo', { rNo: sword });
    const gold = player.account.gold;
    const reply = ask('enchantItem', { rNo: sword, priceType: 'GOLD' });
    assert.deepEqual([reply.condition, reply.duraUsed], [condition, duraUsed], `level ${level}, ${numbers}`);
    assert.equal(reply.gold, gold - terms.gold);
    for (const { i_no: no, i_cnt: needed } of terms.materialList) assert.equal(count(no), 500 - needed);
    if (left) assert.deepEqual({ ...find(sword), ...left }, find(sword));
    else assert.equal(find(sword), undefined);
  }
});

test('each level above 6 opens an option that closes again below it', () => {
  const [sword] = lay([BETTER_SWORD, 1, { enchant: 6, dura: 0 }], ...materials);
  assert.equal(ask('getEnchantInfo', { rNo: sword }).afterItem.i_optAbil.split('|').filter(Boolean).length, 3);
  luck(0);
  ask('enchantItem', { rNo: sword, priceType: 'DIAMOND' });
  assert.equal(find(sword).options.length, 3);
  luck(0.99, 0.9);
  ask('enchantItem', { rNo: sword, priceType: 'GOLD' });
  assert.deepEqual([find(sword).enchant, find(sword).options.length], [6, 2]);
});

test('each level of each piece adds something that shows', () => {
  const gear = game.data.items.filter(({ i_type, i_baseAbil }) => i_type === 'EQUIP' && i_baseAbil);
  for (const kind of gear) {
    const abilities = Array.from({ length: 13 }, (_, enchant) => abilityOf({ enchant }, kind).full);
    if (kind.i_part === 'RUNE') abilities.reverse();
    for (const [i, value] of abilities.entries())
      assert.ok(value > (abilities[i - 1] ?? 0), `${kind.i_name}: ${abilities}`);
  }
});

test('the smithy makes gear better for the next battle', () => {
  const [sword, recipe] = lay([SWORD], [RECIPE], [DUST, 5], [FIRE, 1], [ORE, 2]);
  const attack = () => {
    const { slotNo } = find(sword);
    find(sword).slotNo = WORN_HAND;
    const { att } = battleStats(player.character, game.data);
    find(sword).slotNo = slotNo;
    return att;
  };
  const before = attack();
  luck(0);
  ask('enchantItem', { rNo: sword, priceType: 'GOLD' });
  const enchanted = attack();
  assert.ok(enchanted > before);
  assert.equal(ask('getMagicEnchantInfo', { rNo: sword, recipeRNo: recipe }).priceType, 'gold');
  assert.equal(ask('magicEnchantItem', { rNo: sword, recipeRNo: recipe }).itemInfo.i_magicEnchant, 1);
  assert.equal(attack(), enchanted + 12);
  assert.deepEqual(player.character.items.map(({ no }) => no), [SWORD]);
});

test('what is refused costs nothing', () => {
  const cases = [
    // what lies in the bag, the request, who asks for what
    [[[SWORD], [ORE, 1]], 'enchantItem', ([rNo]) => ({ rNo, priceType: 'GOLD' }), 'fewMaterials'],
    [[[SWORD], ...materials], 'enchantItem', ([rNo]) => ({ rNo, priceType: 'CRYSTAL' }), 'badRequest'],
    [[[SWORD], ...materials], 'enchantItem', ([rNo]) => ({ rNo, priceType: 'constructor' }), 'badRequest'],
    [[[SWORD, 1, { enchant: 12 }], ...materials], 'enchantItem', ([rNo]) => ({ rNo }), 'fullyEnchanted'],
    [[[ORE, 9]], 'enchantItem', ([rNo]) => ({ rNo, priceType: 'GOLD' }), 'onlyGear'],
    [[], 'enchantItem', () => ({ rNo: 1, priceType: 'GOLD' }), 'itemGone'],
    [[[SWORD], [ORE, 9]], 'enchantItemByTicket', ([rNo, consumeRNo]) => ({ rNo, consumeRNo }), 'badRequest'],
    [[[SWORD, 1, { enchant: 7 }], [TICKET]], 'enchantItemByTicket', ([rNo, consumeRNo]) => ({ rNo, consumeRNo }), 'lowTicket'],
    [[[SWORD], [BOOTS_RECIPE]], 'magicEnchantItem', ([rNo, recipeRNo]) => ({ rNo, recipeRNo }), 'otherPart'],
    [[[SWORD], [RECIPE]], 'magicEnchantItem', ([rNo, recipeRNo]) => ({ rNo, recipeRNo }), 'fewMaterials'],
    [[[SWORD]], 'synthesisItem', ([rNo]) => ({ rNo }), 'noOptions'],
    [[[LINEN, 9]], 'synthesisItem', ([rNo]) => ({ rNo }), 'fewMaterials'],
    [[[STAR_SHARD, 2]], 'synthesisItem', ([rNo]) => ({ rNo }), 'fewMaterials'],
    [[[SWORD, 1, { enchant: 6 }], ...materials], 'transcendItem', ([rNo]) => ({ rNo }), 'notReadyToTranscend'],
    [[[RUNE, 1, { enchant: 8 }], ...materials], 'transcendItem', ([rNo]) => ({ rNo }), 'onlyGear'],
    [Array(20).fill([SWORD]), 'getDisassembleValue', ([rNo]) => ({ rNo }), 'bagFull'],
  ];
  for (const [items, sKey, params, refusal] of cases) {
    const numbers = lay(...items);
    const before = state();
    assert.equal(ask(sKey, params(numbers)), refusal, `${sKey} ${refusal}`);
    assert.deepEqual(state(), before);
  }
  player.account.structures = { 4: 1 };
  const [sword] = lay([SWORD, 1, { enchant: 3 }], ...materials);
  assert.equal(ask('getEnchantInfo', { rNo: sword }), 'smallSmithy');
  Object.assign(player.account, { gold: 49, structures: { 4: 4 } });
  lay([SWORD], ...materials);
  assert.equal(ask('enchantItem', { rNo: player.character.items[0].rNo, priceType: 'GOLD' }), 'noGold');
});

test('tickets lead to their level without fail', () => {
  const [sword, ticket] = lay([SWORD], [TICKET, 2]);
  assert.equal(ask('getEnchantTicketInfo', { rNo: sword, consumeRNo: ticket }).afterItem.i_enchant, 7);
  assert.equal(ask('enchantItemByTicket', { rNo: sword, consumeRNo: ticket }).condition, 1);
  assert.deepEqual([find(sword).enchant, count(TICKET)], [7, 1]);
});

test('gear becomes what its dismantling promised', () => {
  const [sword] = lay([BETTER_SWORD, 1, { enchant: 6 }]);
  const promised = ask('getDisassembleInfo', { rNo: sword }).materialList.map(({ i_no }) => i_no);
  const { itemList, isJackpot } = ask('getDisassembleValue', { rNo: sword });
  assert.equal(isJackpot, 0);
  assert.ok(itemList.every(({ i_no, i_cnt }) => promised.includes(i_no) && count(i_no) === i_cnt));
  assert.equal(ask('getDisassembleValue', { rNo: sword }), 'itemGone');

  const [other] = lay([SWORD]);
  luck(0.5, 0.5, 0);
  const doubled = ask('getDisassembleValue', { rNo: other });
  assert.deepEqual([doubled.isJackpot, doubled.itemList[0].i_cnt, count(LINEN)], [1, 4, 4]);
});

test('materials turn into others, and options are drawn anew', () => {
  const [linen, shards, sword] = lay([LINEN, 25], [STAR_SHARD, 3], [BETTER_SWORD, 1, { enchant: 8 }]);
  const { synthesisPrice, materialList } = ask('getSynthesisInfo', { rNo: linen });
  const made = ask('synthesisItem', { rNo: linen });
  assert.equal(made.gold, 50000 - synthesisPrice);
  assert.ok(materialList.some(({ i_no }) => i_no === made.materialList[0].i_no));
  assert.equal(find(linen).count, 15);
  ask('synthesisItem', { rNo: shards });
  assert.equal(find(shards), undefined);

  const { resetPrice } = ask('getSynthesisInfo', { rNo: sword });
  // A retry is cheaper, but only right after a try.
  assert.equal(ask('synthesisItem', { rNo: sword, retry: 1 }), 'retryOver');
  const { diamond, retryPrice, discount, beforeItem, afterItem } = ask('synthesisItem', { rNo: sword });
  assert.equal(diamond, 500 - resetPrice);
  assert.equal(retryPrice, Math.ceil(resetPrice * (1 - discount / 100)));
  assert.equal(beforeItem.r_no, afterItem.r_no);
  assert.equal(ask('synthesisItem', { rNo: sword, retry: 1 }).diamond, 500 - resetPrice - retryPrice);
  game.now += 60 * 60 * 1000;
  assert.equal(ask('synthesisItem', { rNo: sword, retry: 1 }), 'retryOver');
  assert.equal(find(sword).options.length, 2);
});

test('gear transcends once, and is what was shown', () => {
  const [sword] = lay([BETTER_SWORD, 1, { enchant: 7 }], ...materials, [STAR_SHARD, 9]);
  const { beforeItem, afterItem, materialList } = ask('transcendInfo', { rNo: sword });
  assert.ok(afterItem.i_defaultAbil > beforeItem.i_defaultAbil && afterItem.i_grade > beforeItem.i_grade);
  assert.deepEqual(ask('transcendItem', { rNo: sword }).afterItem, afterItem);
  assert.equal(ask('transcendItem', { rNo: sword }), 'hasTranscended');
  const used = [500 - count(DUST), 500 - count(STONE), 9 - count(STAR_SHARD)];
  assert.deepEqual(used, materialList.map(({ i_cnt }) => i_cnt));
});

import assert from 'node:assert/strict';
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { beforeEach, test } from 'node:test';

import { useItem } from '../battle/items.js';
import characterInfo from '../characterInfo/requests.js';
import { sheetStats } from '../characterInfo/stats.js';
import common from '../common/requests.js';
import battleResults from '../dungeonLobby/results.js';
import { migrate } from '../migration.js';
import shop from '../shop/requests.js';
import storage from '../storage/requests.js';
import { Store } from '../store.js';
import { ask as request, createGame, createPlayer } from '../support/directPlayer.js';

const KNIGHT = 1;
const [POTION, MANA, SWORD, BETTER_SWORD, CAP, ORE] = [51, 53, 10, 18, 26, 42];
const HANDLERS = { ...common, ...shop, ...storage, ...characterInfo, ...battleResults };
let game, player;

beforeEach(() => {
  game = createGame();
  player = createPlayer(game, 'Hero');
});

const ask = (sKey, params) => request(player, HANDLERS[sKey], params);

/** Lays items out as [slot, kind, count] and returns their numbers. */
function lay(...items) {
  player.character.items = items.map(([slotNo, no, count = 1]) => ({ rNo: game.store.nextNo(), no, count, slotNo }));
  return player.character.items.map(({ rNo }) => rNo);
}

const slotsOf = (items) => items.map(({ slotNo, no, count }) => [slotNo, no, count]).sort((a, b) => a[0] - b[0]);
const owned = () => slotsOf(player.character.items);
const stored = () => slotsOf(player.account.storage);

test('items move within the bag and into the storage as the client expects', () => {
  const cases = [
    // what lies there, move [count, target], what lies there then
    [
      [[1, POTION, 10]],
      [3, 4],
      [
        [1, POTION, 7],
        [4, POTION, 3],
      ],
    ],
    [
      [
        [1, POTION, 5],
        [2, POTION, 4],
      ],
      [5, 2],
      [[2, POTION, 9]],
    ],
    [
      [
        [1, POTION, 5],
        [2, POTION, 4],
      ],
      [2, 2],
      [
        [1, POTION, 3],
        [2, POTION, 6],
      ],
    ],
    [
      [
        [1, SWORD],
        [2, CAP],
      ],
      [1, 2],
      [
        [1, CAP, 1],
        [2, SWORD, 1],
      ],
    ],
    [
      [
        [1, SWORD],
        [2, SWORD],
      ],
      [1, 2],
      [
        [1, SWORD, 1],
        [2, SWORD, 1],
      ],
    ],
    [[[1, SWORD]], [1, 20], [[20, SWORD, 1]]],
    [[[1, SWORD]], [1, 21], 'slotClosed'],
    [[[1, POTION, 5]], [6, 2], 'tooMany'],
    [[[1, POTION, 5]], [-1, 2], 'tooMany'],
    [[[1, POTION, 5]], [1.5, 2], 'tooMany'],
    [[[-4, SWORD]], [1, 2], 'itemGone'],
  ];
  for (const [items, [count, targetSlotNo], expected] of cases) {
    for (const sKey of ['invenMoveItem', 'storageMoveItem']) {
      const isToStorage = sKey === 'storageMoveItem';
      const [rNo, otherNo] = lay(...items);
      const before = owned();
      player.account.storage = [];
      const place = player.character.items[1];
      if (isToStorage && otherNo) player.account.storage = player.character.items.splice(1, 1);
      const reply = ask(sKey, { rNo, count, targetSlotNo });
      if (typeof expected === 'string') assert.deepEqual([reply, owned()], [expected, before]);
      else assert.deepEqual(slotsOf([...player.character.items, ...player.account.storage]), expected, sKey);
      if (isToStorage && Array.isArray(expected)) assert.ok(stored().some(([slot]) => slot === targetSlotNo));
      if (place && expected[0]?.[2] === 3) assert.notEqual(reply.rNo, rNo);
    }
  }
});

test('nothing is lost, doubled or paid twice in any order of requests', () => {
  lay([1, POTION, 30], [2, SWORD], [3, BETTER_SWORD], [4, CAP], [5, MANA, 12], [-4, SWORD], [-100, POTION, 5]);
  player.character.level = 10;
  let seed = 7;
  const draw = (count) => (seed = (seed * 48271) % 2147483647) % count;
  const total = (no) =>
    [...player.character.items, ...(player.account.storage ?? [])].reduce(
      (sum, one) => sum + (one.no === no) * one.count,
      0,
    );
  const kinds = [POTION, MANA, SWORD, BETTER_SWORD, CAP];
  const before = kinds.map(total);
  const keys = ['invenMoveItem', 'storageMoveItem', 'equipItem', 'releaseItem', 'addQuickSlot', 'removeQuickSlot'];
  const done = {};
  for (let i = 0; i < 4000; i++) {
    const all = [...player.character.items, ...(player.account.storage ?? [])];
    const item = all[draw(all.length)];
    const params = { rNo: item.rNo, count: 1 + draw(item.count), targetSlotNo: draw(24), slotNo: draw(5) - 104 || 0 };
    const sKey = [...keys, 'autoCleanInven'][draw(7)];
    if (typeof ask(sKey, params) !== 'string') done[sKey] = true;
    assert.deepEqual(kinds.map(total), before, sKey);
    for (const list of [player.character.items, player.account.storage]) {
      assert.equal(new Set(list.map(({ slotNo }) => slotNo)).size, list.length, `${sKey} laid two into one slot`);
      assert.ok(list.every(({ count }) => count > 0));
    }
  }
  assert.deepEqual(Object.keys(done).length, 7, 'every request has worked at least once');
  assert.deepEqual([player.account.gold, player.account.diamond], [1000, 100]);
});

test('a purchase happens whole or not at all, and a sale pays once', () => {
  const wallet = () => [player.account.gold, player.account.diamond];
  assert.deepEqual(ask('buyShopItem', { iNo: POTION, count: 5 }).buyItemList[0].i_cnt, 5);
  assert.deepEqual(wallet(), [900, 100]);
  const refused = [
    [{ iNo: POTION, count: 46 }, 'noGold'],
    [{ iNo: POTION, count: -5 }, 'badRequest'],
    [{ iNo: POTION, count: 0.5 }, 'badRequest'],
    [{ iNo: POTION, count: 2 ** 60 }, 'badRequest'],
    [{ iNo: SWORD, count: 21 }, 'noGold'],
    [{ iNo: 7, count: 5 }, 'notSold'],
    [{ iNo: 11, count: 1 }, 'notSold'], // a mage's
    [{ iNo: 99999, count: 1 }, 'notSold'],
  ];
  player.account.gold = 910;
  for (const [params, reason] of refused) assert.equal(ask('buyShopItem', params), reason, JSON.stringify(params));
  lay(...Array.from({ length: 19 }, (_, i) => [i + 1, CAP]));
  assert.equal(ask('buyShopItem', { iNo: CAP, count: 2 }), 'bagFull');
  assert.deepEqual([...wallet(), owned().length], [910, 100, 19]);

  const [rNo] = lay([1, POTION, 7]);
  const sale = ask('sellInvenItem', { rNo, slotNo: 1, count: 3 });
  assert.deepEqual([sale.remainCount, sale.gold, sale.sellItemList[0].i_price], [4, 925, 5]);
  assert.equal(ask('sellInvenItem', { rNo, count: 5 }), 'tooMany');
  assert.equal(ask('sellInvenItem', { rNo, count: 4 }).gold, 945);
  assert.equal(ask('sellInvenItem', { rNo, count: 4 }), 'itemGone');
});

test('what is worn makes stronger, and is only worn by those who may', () => {
  const [plain, better, cap, staff] = lay([1, SWORD], [2, BETTER_SWORD], [3, CAP], [4, 11]);
  const attack = () => sheetStats(player.character, game.data).c_att;
  const naked = attack();
  assert.equal(ask('equipItem', { rNo: plain }).releaseItem, undefined);
  assert.equal(attack(), naked + 10);
  assert.equal(ask('equipItem', { rNo: better }), 'lowLevel');
  player.character.level = 10;
  const reply = ask('equipItem', { rNo: better });
  assert.deepEqual(
    [reply.releaseItem.r_no, reply.releaseItem.i_slotNo, reply.equipedItem.i_ownerNo],
    [plain, 2, player.character.no],
  );
  assert.equal(reply.character.c_att, attack());
  assert.equal(ask('equipItem', { rNo: staff }), 'otherJob');
  assert.equal(ask('releaseItem', { rNo: cap }), 'itemGone');
  const other = createPlayer(game, 'Other');
  assert.deepEqual(
    [ask('getCharacterDetail', { searchName: 'OTHER' }).character.c_no, ask('getCharacterDetail', { cNo: -1 })],
    [other.character.no, 'noCharacter'],
  );
});

test('the gear of others is described as it is, beside one\'s own', () => {
  const [cap] = lay([-1, CAP], [-4, SWORD]);
  const other = createPlayer(game, 'Other');
  const piece = { rNo: game.store.nextNo(), no: BETTER_SWORD, count: 1, slotNo: -4, enchant: 8, options: [[3, 40]] };
  other.character.items = [piece];
  const [seen] = ask('getCharacterDetail', { cNo: other.character.no }).equipList;
  const look = () => ask('getItemInfo', { rNo: seen.r_no, iNo: seen.i_no });
  const { itemInfo, equipInfo } = look();
  const traits = ({ i_enchant, i_baseAbil, i_optAbil, i_optValue }) => [i_enchant, i_baseAbil, i_optAbil, i_optValue];
  assert.deepEqual(traits(itemInfo), traits(seen));
  assert.ok(itemInfo.i_slotNo >= 0, 'the asker does not wear it');
  assert.equal(equipInfo.i_no, SWORD);
  assert.equal(ask('getItemInfo', { rNo: cap, iNo: CAP }).equipInfo, undefined);

  // What lies in a bag is nobody else's business.
  piece.slotNo = 1;
  assert.equal(look().itemInfo.i_enchant ?? 0, 0);
});

test('potions come from the quick slots, and one that is drunk is gone', () => {
  const [first] = lay([1, POTION, 3], [2, MANA, 4]);
  assert.equal(ask('addQuickSlot', { rNo: first, slotNo: 0 }).itemInfo.i_slotNo, -100);
  const { account, character } = player;
  const battle = game.battles.create({ dungeonNo: 1, data: game.data, fighters: [{ account, character }] });
  const [member] = battle.members;
  member.unit.hp = 1;
  for (const slotNo of [-100, -100, -101]) useItem(battle, member, slotNo, game.store); // the second is too soon
  assert.deepEqual(
    [owned(), member.unit.hp],
    [
      [
        [-100, POTION, 2],
        [2, MANA, 4],
      ],
      101,
    ],
  );
  assert.equal(ask('removeQuickSlot', { rNo: first }).itemInfo.i_cnt, 2);
  member.unit.coolTimes.clear();
  useItem(battle, member, -100, game.store);
  assert.equal(owned()[0][2], 2, 'taken out of the slot, it is out of the battle');
});

test('boxes, bread and vouchers do what they say', () => {
  const [box, bread, voucher, gear, staff, tome] = lay([1, 106, 2], [2, 57], [3, 108], [4, 110], [5, 11], [6, 109]);
  const opened = ask('useConsumeItem', { rNo: box });
  assert.deepEqual([opened.miracleBoxItem, player.goods.count(opened.itemInfo.i_no) > 0], [1, true]);
  assert.equal(ask('useConsumeItem', { rNo: bread }), 'fatigueFull');
  player.character.fatigue = 95;
  assert.equal(ask('useConsumeItem', { rNo: bread }).currentFatigue, 100);
  const offered = ask('useConsumeItem', { rNo: voucher }).selectItemTicket;
  assert.equal(ask('materialExchange', { rNo: voucher, iNo: SWORD }), 'badRequest');
  assert.deepEqual(ask('materialExchange', { rNo: voucher, iNo: offered[0].i_no }), {});
  assert.equal(ask('materialExchange', { rNo: voucher, iNo: offered[0].i_no }), 'itemGone');
  Object.assign(player.goods.find(staff), { enchant: 9, options: [[1, 12], [2, 9], [7, 30]] });
  const [change] = ask('useConsumeItem', { rNo: gear }).jobChangeItemList;
  assert.deepEqual([change.r_no, change.i_no], [staff, SWORD]);
  assert.deepEqual([ask('equipExchange', { rNo: gear, targetRNo: staff }), player.goods.find(staff).no], [{}, SWORD]);
  assert.deepEqual(player.goods.record(player.goods.find(staff)), change, 'it is what was offered');
  assert.equal(ask('useConsumeItem', { rNo: tome }).skillInit, 1);
  assert.deepEqual([player.character.skillPoint, player.character.skills], [2, {}]);
  assert.equal(ask('useConsumeItem', { rNo: staff }), 'notUsed');
});

test('a reward that finds the bag full waits until it is taken', () => {
  const { account, character } = player;
  const clear = () => {
    const battle = game.battles.create({ dungeonNo: 1, data: game.data, fighters: [{ account, character }] });
    battle.isCleared = true;
    Object.defineProperty(battle, 'outcome', { value: 'CLEAR' });
    return game.battles.finish(battle).clearNo;
  };
  const { rewardList } = ask('getBattleReward', { clearNo: clear() });
  assert.deepEqual(
    rewardList.map(({ i_no }) => i_no).sort(),
    owned()
      .map(([, no]) => no)
      .sort(),
  );

  const [cap] = lay(...Array.from({ length: 20 }, (_, i) => [i + 1, CAP]));
  const clearNo = clear();
  assert.deepEqual(ask('getBattleReward', { clearNo }), { rewardList: null, isInvenOpen: 1 });
  const [waiting] = ask('getBattleRewardInvenList', { clearNo }).rewardList;
  assert.equal(ask('getBattleRewardItem', { rewardNo: waiting.rewardNo }), 'bagFull');
  assert.equal(ask('getBattleRewardInvenList', { clearNo }).rewardList[0].rewardNo, waiting.rewardNo);
  ask('sellInvenItem', { rNo: cap, count: 1 });
  assert.deepEqual(ask('getBattleRewardItem', { rewardNo: waiting.rewardNo }), {});
  assert.equal(ask('getBattleRewardItem', { rewardNo: waiting.rewardNo }), 'itemGone');
  assert.equal(player.character.items.filter(({ no }) => no === waiting.i_no).length > 0, true);
});

test('characters saved before items had slots keep all they own', () => {
  const folder = mkdtempSync(join(tmpdir(), 'goods-'));
  const items = [
    { rNo: 1, no: SWORD, count: 1, slotNo: -1 },
    { rNo: 2, no: 1, count: 2 }, // a potion, as they were numbered then
    { rNo: 3, no: 1, count: 3 },
    ...Array.from({ length: 22 }, (_, i) => ({ rNo: 4 + i, no: CAP, count: 1 })),
  ];
  const accounts = [{ no: 7, gold: 5, diamond: 6, characters: [{ no: 8, job: KNIGHT, level: 3, skills: {}, items }] }];
  writeFileSync(join(folder, 'state.json'), JSON.stringify({ settings: {}, lastNo: 1000, accounts }));
  for (let start = 0; start < 2; start++) {
    const store = new Store(join(folder, 'state.json'));
    migrate(store, game.data);
    const [{ mail, characters }] = store.data.accounts;
    const all = slotsOf(characters[0].items);
    assert.deepEqual(all.slice(0, 2), [
      [-100, POTION, 5],
      [-4, SWORD, 1],
    ]);
    assert.equal(new Set(all.map(([slotNo]) => slotNo)).size, all.length);
    assert.equal(all.length - 2 + mail.length, 22);
  }
  rmSync(folder, { recursive: true });
});

test('the storage opens a page with each grade, and its pages share one row of slots', () => {
  const [rNo] = lay([1, ORE, 9]);
  assert.equal(ask('storageMoveItem', { rNo, count: 4, targetSlotNo: 25 }), 'slotClosed');
  assert.equal(ask('getStorageItemList', { storageNo: 2 }), 'slotClosed');
  player.account.structures = { 1: 2 };
  ask('storageMoveItem', { rNo, count: 4, targetSlotNo: 25 });
  assert.deepEqual(ask('getStorageItemList', { storageNo: 1 }).storageItemList, []);
  const [{ i_slotNo, i_cnt, c_no }] = ask('getStorageItemList', { storageNo: 2 }).storageItemList;
  assert.deepEqual([i_slotNo, i_cnt, c_no], [25, 4, 0]);
});

test('the bag grows for diamonds until it is whole', () => {
  for (const slotCnt of [24, 28]) assert.equal(ask('addInvenSlot').slotCnt, slotCnt);
  assert.equal(ask('addInvenSlot'), 'allBagOpen');
  assert.equal(player.account.diamond, 40);
});

import assert from 'node:assert/strict';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { test } from 'node:test';

import auction from '../auction/requests.js';
import characterInfo from '../characterInfo/requests.js';
import common from '../common/requests.js';
import enchant from '../enchant/requests.js';
import fring from '../fring/requests.js';
import gamble from '../gamble/requests.js';
import post from '../post/requests.js';
import shop from '../shop/requests.js';
import { Store } from '../store.js';
import { ask, createGame, createPlayer } from '../support/directPlayer.js';

const REQUESTS = 12000;
/** These only move goods from one place to another. */
const MOVES = {
  ...{ invenMoveItem: shop.invenMoveItem, storageMoveItem: shop.storageMoveItem, sendPost: post.sendPost },
  ...{ receivePost: post.receivePost, deletePost: post.deletePost, autoCleanInven: common.autoCleanInven },
  ...{ registrationItem: auction.registrationItem, cancelAuctionItem: auction.cancelAuctionItem },
  ...{ buyAuctionItem: auction.buyAuctionItem },
  ...{ equipItem: characterInfo.equipItem, releaseItem: characterInfo.releaseItem },
  ...{ addQuickSlot: characterInfo.addQuickSlot, removeQuickSlot: characterInfo.removeQuickSlot },
  ...{ registerDevilCube: gamble.registerDevilCube, takeoutDevilCube: gamble.takeoutDevilCube },
};
const { addFavCharacter, addBlackCharacter, enterGame, updateSocketForReconnect, chatMsg, ...ownBusiness } = common;
const HANDLERS = { ...ownBusiness, ...characterInfo, ...enchant, ...fring, ...gamble, ...post, ...shop, ...MOVES };
const ODD = [-1, 0, 0.5, 1e9, 2 ** 53, NaN, '', '1', null, undefined, true, '__proto__', 'constructor', 'length', [1]];
const PURSES = ['gold', 'diamond', 'seal', 'eventPoints'];
const GOODS = [10, 18, 26, 30, 51, 53, 57, 1, 2, 42, 43, 44, 48, 49, 50, 106, 107];

/** Always the same numbers for a seed. */
function dice(seed) {
  let state = seed;
  return () => (state = (state * 48271) % 2147483647) / 2147483647;
}

/** All that players have, wherever it lies; letters' money and the merchants' goods are none. */
function itemsOf({ accounts, market = [] }) {
  const own = accounts.flatMap(({ storage = [], devilCube = [], mail = [], characters }) => [
    ...[...storage, ...devilCube, ...characters.flatMap(({ items }) => items)],
    ...mail.filter(({ isReceived, item }) => item && !isReceived).map(({ item }) => item),
  ]);
  return [...own, ...market.filter(({ seller }) => seller).map(({ item }) => item)];
}

const tally = (items) => {
  const counts = new Map();
  for (const { no, count } of items) counts.set(no, (counts.get(no) ?? 0) + count);
  return [...counts].sort(([a], [b]) => a - b);
};

test('no request makes debts, doubles goods or loses them, whatever it says', (t) => {
  const random = dice(20261225);
  const pick = (list) => list[Math.floor(random() * list.length)];
  const folder = mkdtempSync(join(tmpdir(), 'cheating-'));
  t.after(() => rmSync(folder, { recursive: true }));
  const file = join(folder, 'state.json');
  const game = Object.assign(createGame({ now: Date.UTC(2026, 11, 25, 3), file }), { random, address: '' });
  const { data, store } = game;
  const players = ['Garam', 'Naru', 'Sora'].map((name) => createPlayer(game, name));
  const accepted = new Set();

  function restock({ account, character }) {
    Object.assign(account, { gold: Math.floor(random() * 5000), diamond: Math.floor(random() * 500), seal: 20 });
    Object.assign(character, { level: 30, fatigue: 50, isNew: false });
    character.items = character.items.filter(({ slotNo }) => slotNo < 0);
    for (let slotNo = 1; slotNo <= 14; slotNo++) {
      const no = pick(GOODS);
      const count = data.item(no).i_isBundle ? 1 + Math.floor(random() * 30) : 1;
      character.items.push({ rNo: store.nextNo(), no, count, slotNo });
    }
    character.items.push({ rNo: store.nextNo(), no: GOODS[0], count: 1, slotNo: 15, owner: character.no });
  }

  for (let i = 0; i < REQUESTS; i++) {
    const player = pick(players);
    if (i % 100 < players.length) restock(players[i % 100]);
    game.now += Math.floor(random() * 60000);
    const sKey = pick(random() < 0.5 ? Object.keys(MOVES) : Object.keys(HANDLERS));
    const items = itemsOf(store.data);
    const letters = players.flatMap(({ account }) => account.mail ?? []).map(({ no }) => ({ rNo: no }));
    const cubes = players.flatMap(({ account }) => account.devilCube ?? []);
    const things = { readPost: letters, receivePost: letters, takeoutDevilCube: cubes }[sKey] ?? items;
    const thing = () => pick(things)?.rNo;
    const params = {
      ...{ rNo: thing(), targetRNo: thing(), consumeRNo: thing(), recipeRNo: thing(), fringRNo: thing() },
      ...{ count: 1 + Math.floor(random() * 3), price: pick([1, 50, 1000]), slotNo: pick([0, -100, -101]) },
      ...{ targetSlotNo: 1 + Math.floor(random() * 20), targetUserNo: pick(players).account.no },
      ...{ iNo: pick(GOODS), priceType: pick(['GOLD', 'DIAMOND']), type: pick([1, 'ITEM', 'seal']), limit: 20 },
    };
    for (const name of Object.keys(params)) if (random() < 0.05) params[name] = pick(ODD);
    const what = `${sKey} ${JSON.stringify(params)}`;
    const before = tally(items);
    for (let times = pick([1, 1, 2]); times > 0; times--)
      if (typeof ask(player, HANDLERS[sKey], params) !== 'string') accepted.add(sKey);

    const after = itemsOf(store.data);
    if (sKey in MOVES) assert.deepEqual(tally(after), before, what);
    assert.equal(new Set(after.map(({ rNo }) => rNo)).size, after.length, `one of a kind: ${what}`);
    assert.ok(after.every(({ count }) => Number.isSafeInteger(count) && count > 0), what);
    for (const { account } of players)
      for (const purse of PURSES) assert.ok(Number.isSafeInteger(account[purse] ?? 0) && !(account[purse] < 0), what);
  }
  assert.deepEqual(new Store(file).data, store.data, 'all of it is saved');
  for (const sKey of Object.keys(MOVES)) assert.ok(accepted.has(sKey), `${sKey} has never worked`);
});

test('nobody is refused after a draw, who could ask again until it suits them', () => {
  const game = Object.assign(createGame({ now: Date.UTC(2026, 11, 25, 3) }), { address: '' });
  const { data, store } = game;
  const player = createPlayer(game, 'Garam');
  const [SWORD, GOOD_SWORD] = [10, 18];
  const useful = data.items.filter(({ i_type, i_no }) => i_type !== 'EQUIP' || i_no === GOOD_SWORD);
  const offers = [...data.gambles.gear.map(({ firstNo }) => firstNo), ...data.gambles.prizes.map(({ no }) => no)];
  const things = [...useful.map(({ i_no: no, i_isBundle }) => ({ no, count: i_isBundle ? 30 : 1 })), ...offers];
  const random = dice(7);
  for (const [sKey, handler] of Object.entries(HANDLERS))
    for (const thing of things)
      for (const [money, freeSlots] of [
        [0, 0],
        [1e6, 0],
        [1e6, 2],
      ]) {
        Object.assign(player.account, { gold: money, diamond: money, seal: money });
        const bag = [...Array(19).fill({ no: SWORD, count: 1 }), thing.no ? thing : { no: SWORD, count: 1 }];
        const items = bag.map((item, i) => ({ ...item, rNo: store.nextNo(), slotNo: i + 1 }));
        Object.assign(player.character, { level: 30, bagSlots: bag.length + freeSlots, items, unborn: undefined });
        const rNo = thing.no ? items.at(-1).rNo : thing;
        let isDrawn = false;
        game.random = () => {
          isDrawn = true;
          return random();
        };
        const answer = ask(player, handler, { rNo, count: 1, priceType: 'GOLD', type: 1, limit: 20 });
        if (typeof answer === 'string') assert.ok(!isDrawn, `${sKey} ${JSON.stringify(thing)}: ${answer}`);
      }
});

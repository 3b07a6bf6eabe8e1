import assert from 'node:assert/strict';
import fs, { mkdtempSync, rmSync } from 'node:fs';
import { syncBuiltinESMExports } from 'node:module';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, mock, test } from 'node:test';

import auction from '../auction/requests.js';
import battleCommon, { closeUnsaved } from '../battleCommon/requests.js';
import common from '../common/requests.js';
import lobby from '../dungeonLobby/requests.js';
import { setPlaying } from '../guild/people.js';
import post from '../post/requests.js';
import shop from '../shop/requests.js';
import { MODULES } from '../sockets.js';
import { Store } from '../store.js';
import { ask, createGame, createPlayer } from '../support/directPlayer.js';

const [SWORD, ORE] = [10, 42];
let folder, file;

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'store-'));
  file = join(folder, 'state.json');
});

afterEach(() => {
  mock.restoreAll();
  syncBuiltinESMExports();
  rmSync(folder, { recursive: true });
});

/** As a file can hold it: without members that are undefined. */
const plain = (value) => JSON.parse(JSON.stringify(value));

/** From now on each write stops after some bytes, as on a full disk. */
function fillDisk(room = 20) {
  const { appendFileSync } = fs;
  mock.method(console, 'error', () => {});
  mock.method(fs, 'appendFileSync', (name, text) => {
    appendFileSync(name, text.slice(0, room));
    throw Object.assign(new Error('no space left on device'), { code: 'ENOSPC' });
  });
  syncBuiltinESMExports();
}

function freeDisk() {
  mock.restoreAll();
  syncBuiltinESMExports();
}

test('what a full disk cannot keep has happened nowhere, and works again once there is room', () => {
  const game = createGame({ now: 1e12, file });
  const [seller, buyer] = ['Garam', 'Naru'].map((name) => createPlayer(game, name));
  const told = [];
  for (const player of [seller, buyer]) Object.assign(player, { send: ({ msg }) => told.push(msg) });
  game.players = [seller, buyer];
  const give = (no, count) => {
    const item = { rNo: game.store.nextNo(), no, count, slotNo: seller.character.items.length + 1 };
    seller.character.items.push(item);
    return item.rNo;
  };
  const [sword, ore, gift, sold] = [give(SWORD, 1), give(ORE, 10), give(ORE, 5), give(SWORD, 1)];
  ask(seller, auction.registrationItem, { rNo: sword, count: 1, price: 100 });
  const trades = [
    [buyer, auction.buyAuctionItem, { rNo: sword }],
    [seller, auction.registrationItem, { rNo: ore, count: 10, price: 300 }],
    [seller, post.sendPost, { rNo: gift, count: 5, targetUserNo: buyer.account.no }],
    [seller, shop.sellInvenItem, { rNo: sold, count: 1 }],
  ];
  for (const [player, handler, params] of trades) {
    game.store.save();
    const [before, held] = [plain(game.store.data), player.character];
    fillDisk();
    for (let i = 0; i < 2; i++) assert.equal(ask(player, handler, params), 'notSaved');
    assert.equal(typeof ask(player, post.getSendPostPrice), 'object', 'what changes nothing still works');
    freeDisk();
    const { lastNo, ...rest } = plain(game.store.data);
    assert.deepEqual({ ...rest, lastNo: before.lastNo }, before);
    assert.deepEqual(new Store(file).data, before);
    assert.deepEqual(told, [], 'nobody hears of it');
    assert.equal(typeof ask(player, handler, params), 'object');
    assert.equal(player.account.characters[0], held);
    assert.deepEqual(new Store(file).data, plain(game.store.data));
    told.length = 0;
  }
});

test('every page opens for a new character while the disk is full', () => {
  for (const [name, handler] of Object.values(MODULES).flatMap(Object.entries)) {
    if (!/^(get|explore).*(List|Info)$/.test(name)) continue;
    rmSync(file, { force: true });
    const game = createGame({ now: 1e12, file });
    const player = Object.assign(createPlayer(game, 'Garam'), { socket: {}, channelNo: 1, send() {} });
    game.store.save();
    const look = () => ask(player, handler, { page: 1 });
    fillDisk();
    const shown = look();
    assert.notEqual(shown, 'notSaved', name);
    assert.equal(typeof ask(player, post.getSendPostPrice), 'object', 'what comes next is not refused for it');
    assert.equal(ask(player, common.pushOnOff, { type: 'notice' }), 'notSaved');
    freeDisk();
    assert.deepEqual(look(), shown, name);
    ask(player, common.pushOnOff, { type: 'notice' });
    assert.deepEqual(new Store(file).data, plain(game.store.data), name);
  }
});

test('the file can be read wherever a full disk has cut it off', () => {
  for (let room = 0; room < 150; room += 5) {
    rmSync(file, { force: true });
    const store = new Store(file);
    const { data } = store;
    store.change(() => data.accounts.push({ no: 1, seenAt: 1 }));
    fillDisk(room);
    store.look(() => (data.market = [{ price: 100, item: { no: 10 } }]));
    store.look(() => (data.market[0].item.count = 2));
    assert.throws(() => store.change(() => data.market.pop()));
    freeDisk();
    store.change(() => (data.accounts[0].seenAt = 2));
    assert.throws(() => store.change(() => assert.fail('refused')));
    assert.equal(data.accounts[0].seenAt, 2);
    store.change(() => (data.market = []));
    assert.deepEqual(new Store(file).data, plain(data), `${room} bytes`);
  }
});

test('a battle that ends while the disk is full brings its rewards once there is room', () => {
  const game = Object.assign(createGame({ now: 1e12, file }), { address: '' });
  const told = [];
  const player = Object.assign(createPlayer(game, 'Garam'), { send: (message) => told.push(message) });
  const { account, character } = player;
  character.isNew = false;
  const battle = game.battles.create({ dungeonNo: 1, data: game.data, fighters: [{ account, character, player }] });
  battle.isCleared = true;
  const ends = () => told.filter(({ sKey }) => sKey === 'dungeonClear');
  fillDisk();
  assert.equal(ask(player, battleCommon.dungeonClear, { roomNo: battle.no }), 'notSaved');
  // Whoever comes back on a new connection is let in.
  player.playing = character;
  game.store.change(() => setPlaying(player, null, game));
  for (let i = 0; i < 2; i++) closeUnsaved(game);
  assert.deepEqual([ends(), character.exp], [[], 0]);
  freeDisk();
  for (let i = 0; i < 2; i++) closeUnsaved(game);
  assert.deepEqual(ends().map(({ clearNo }) => clearNo), [battle.result.clearNo]);
  assert.equal(new Store(file).data.accounts[0].characters[0].exp, battle.result.entries[0].exp);
});

test('whoever is to join a battle while the disk is full goes on searching', () => {
  const game = Object.assign(createGame({ now: 1e12, file }), { address: '' });
  const [owner, guest] = ['Garam', 'Naru'].map((name) => {
    const player = Object.assign(createPlayer(game, name), { socket: { connected: true }, channelNo: 1, send() {} });
    player.character.isNew = false;
    return player;
  });
  const seek = (player, reqCnt) => ask(player, lobby.quickEnterRoom, { channelNo: 1, dNo: 1, reqCnt, roomName: 'x' });
  seek(owner, 5);
  const { room } = game.rooms.find(owner.account);
  const letIn = () => ask(owner, lobby.checkQuickRoom, { result: 1, roomNo: room.no, targetUserNo: guest.account.no });
  for (const isFull of [true, false]) {
    seek(guest, 1);
    if (isFull) fillDisk();
    assert.equal(letIn(), undefined, 'the owner has nothing to do with it');
    assert.equal(Boolean(game.rooms.find(guest.account)), !isFull);
    assert.equal(Boolean(game.battles.find(guest.account)), !isFull);
    freeDisk();
  }
});

import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';

import { tendMarket } from '../auction/merchants.js';
import { offersIn } from '../auction/offers.js';
import auction from '../auction/requests.js';
import battleResults from '../dungeonLobby/results.js';
import post from '../post/requests.js';
import { ask as request, createGame, createPlayer } from '../support/directPlayer.js';
import { structureList } from '../village/structures.js';

const [GOLD, SWORD, ORE, POTION, BREAD] = [7, 10, 42, 51, 57];
const HOUR = 60 * 60 * 1000;
const HANDLERS = { ...auction, ...post, ...battleResults };
const ALL = { useJob: -1, part: '', type: '', minLv: 1, maxLv: 30, text: '', grade: '', enchant: -1, limit: 20 };
let game, host, seller, buyer;

beforeEach(() => {
  game = createGame({ now: 1e12 });
  [host, seller, buyer] = ['Host', 'Garam', 'Buyer'].map((name) => createPlayer(game, name));
});

const ask = (player, sKey, params) => request(player, HANDLERS[sKey], params);
const listOf = (reply) => reply.auctionList.map((offer) => offer.r_no);
const search = (player, filter) => ask(player, 'getAuctionList', { ...ALL, orderType: 2, order: 1, ...filter });
const mine = (player) => ask(player, 'getMyAuctionList', { orderType: 2, order: 1 }).auctionList;
const mail = (player) => ask(player, 'getPostList', { limit: 10 }).postList;

/** Puts an item into the bag and returns its number. */
function give(player, no, count = 1, marks = {}) {
  const item = { rNo: game.store.nextNo(), no, count, ...marks };
  player.character.items.push({ ...item, slotNo: player.character.items.length + 1 });
  return item.rNo;
}

/** Puts such an item on sale, and returns its number. */
function offer(player, price, { no = ORE, count = 10 } = {}) {
  const rNo = give(player, no, count);
  const reply = ask(player, 'registrationItem', { rNo, count, price });
  assert.equal(typeof reply, 'object', reply);
  return rNo;
}

/** All that belongs to players: nothing may appear or vanish but fees and commissions. */
function property() {
  const owned = { gold: 0, diamond: 0, ore: 0 };
  const add = ({ no, itemNo = no, count }) => {
    if (itemNo === GOLD) owned.gold += count;
    if (itemNo === ORE) owned.ore += count;
  };
  for (const { account } of [host, seller, buyer]) {
    owned.gold += account.gold;
    owned.diamond += account.diamond;
    account.characters.forEach(({ items }) => items.forEach(add));
    for (const letter of account.mail ?? []) if (!letter.isReceived) add(letter.item ?? letter);
  }
  for (const one of offersIn(game.store)) if (one.seller) add(one.item);
  return owned;
}

test('what is sold is gone for others at once, and the money comes by mail', () => {
  const rNo = offer(seller, 500);
  assert.deepEqual([mine(seller)[0].i_price, mine(seller)[0].isPass], [500, 1]);
  assert.equal(ask(seller, 'buyAuctionItem', { rNo }), 'ownOffer');
  assert.equal(ask(buyer, 'buyAuctionItem', { rNo }).gold, 500);
  assert.equal(ask(host, 'buyAuctionItem', { rNo }), 'offerGone');
  assert.deepEqual(mine(seller), []);

  const [letter] = mail(seller);
  assert.deepEqual([letter.gift_item.i_no, letter.gift_item.i_cnt], [GOLD, 475]);
  assert.equal(ask(seller, 'receivePost', { rNo: letter.r_no }).gold, 1475);
});

// Whatever goes wrong, or is asked twice since an answer was late or lost, moves money and goods once or not at all.
test('money and goods are never lost, doubled or invented', () => {
  const fill = (player) => {
    while (player.character.items.length < player.character.bagSlots) give(player, SWORD);
  };
  const sold = () => {
    ask(buyer, 'buyAuctionItem', { rNo: offer(seller, 400) });
    return { player: seller, params: { rNo: mail(seller)[0].r_no } };
  };
  const returned = () => {
    ask(seller, 'cancelAuctionItem', { rNo: offer(seller, 400) });
    return { player: seller, params: { rNo: mail(seller)[0].r_no } };
  };
  const purchase = () => ({ player: buyer, params: { rNo: offer(seller, 400) } });
  const registration = () => ({ player: seller, params: { rNo: give(seller, ORE, 10), count: 10, price: 300 } });
  const present = () => ({
    player: seller,
    params: { rNo: give(seller, ORE, 10), count: 10, targetUserNo: buyer.account.no },
  });
  const cases = [
    // request, what it needs, what spoils it, what follows, what it costs the players as a whole
    ['buyAuctionItem', purchase, null, 'offerGone', { gold: -20 }],
    ['buyAuctionItem', purchase, () => (buyer.account.gold = 399), 'noGold'],
    ['buyAuctionItem', purchase, () => fill(buyer), 'bagFull'],
    ['buyAuctionItem', purchase, ({ rNo }) => ask(seller, 'cancelAuctionItem', { rNo }), 'offerGone'],
    ['buyAuctionItem', purchase, () => (game.now += 48 * HOUR), 'offerGone'],
    ['registrationItem', registration, null, 'itemGone'],
    ['registrationItem', registration, (params) => (params.count = 11), 'tooMany'],
    ['registrationItem', registration, (params) => (params.count = -1), 'tooMany'],
    ['registrationItem', registration, (params) => (params.price = 0), 'badPrice'],
    ['registrationItem', registration, (params) => (params.price = 2 ** 40), 'badPrice'],
    ['registrationItem', registration, (params) => (params.price = 1.5), 'badPrice'],
    ['registrationItem', registration, () => [1, 2, 3, 4, 5].forEach(() => offer(seller, 9)), 'offersFull'],
    ['cancelAuctionItem', () => ({ ...purchase(), player: seller }), null, 'offerGone'],
    ['cancelAuctionItem', purchase, () => {}, 'offerGone'],
    ['receivePost', sold, null, 'mailReceived'],
    ['receivePost', sold, () => fill(seller), 'mailReceived', null, true],
    ['receivePost', returned, null, 'mailReceived'],
    ['receivePost', returned, () => fill(seller), 'bagFull'],
    ['receivePost', returned, (params) => (params.rNo += 1000), 'mailGone'],
    ['sendPost', present, null, 'itemGone', { diamond: -5 }],
    ['sendPost', present, () => (seller.account.diamond = 4), 'noDiamonds'],
    ['sendPost', present, (params) => (params.targetUserNo = -1), 'notSentTo'],
    ['sendPost', present, (params) => (params.count = 99), 'tooMany'],
  ];
  for (const [sKey, prepare, spoil, refusal, cost = {}, succeeds = spoil === null] of cases) {
    game = createGame({ now: 1e12 });
    [host, seller, buyer] = ['Host', 'Garam', 'Buyer'].map((name) => createPlayer(game, name));
    const { player, params } = prepare();
    spoil?.(params);
    const before = property();
    const what = `${sKey} ${refusal}`;
    if (succeeds) assert.equal(typeof ask(player, sKey, params), 'object', what);
    for (let i = 0; i < 2; i++) assert.equal(ask(player, sKey, params), refusal, what);
    const expected = { ...before };
    for (const [key, change] of Object.entries(cost ?? {})) expected[key] += change;
    assert.deepEqual(property(), expected, what);
    tendMarket(game);
    assert.deepEqual(property(), expected, `${what}, later`);
  }
});

test('bound goods stay with their owner', () => {
  const rNo = give(seller, SWORD, 1, { owner: seller.character.no });
  const params = { rNo, count: 1, price: 5, targetUserNo: buyer.account.no };
  for (const sKey of ['getRegistItemInfo', 'registrationItem', 'getPostItemInfo', 'sendPost'])
    assert.equal(ask(seller, sKey, params), 'notTraded', sKey);
});

test('the details of an offer name its price and its seller, as the list does', () => {
  const rNo = offer(seller, 250);
  const detailsOf = (no) => ask(buyer, 'getAuctionItemInfo', { rNo: no }).itemInfo;
  const { i_price: price, i_priceType: currency, c_name: name } = detailsOf(rNo);
  assert.deepEqual([price, currency, name], [250, 'GOLD', 'Garam']);
  const merchants = search(buyer).auctionList.find((one) => one.r_no !== rNo);
  assert.deepEqual([merchants.c_name, detailsOf(merchants.r_no).c_name], Array(2).fill('Traveling Merchant'));
});

test('a registration names what others ask for one piece', () => {
  offer(host, 300);
  offer(buyer, 500);
  const rNo = give(seller, ORE, 4);
  const reply = ask(seller, 'getRegistItemInfo', { rNo, count: 4 });
  const prices = reply.cheapestList.map((item) => item.i_price);
  assert.deepEqual(prices, [30, 50]);
  assert.deepEqual([reply.avgPrice, reply.registerPrice, reply.commission, reply.i_limitPrice], [40, 0, 5, 300]);
});

test('offers run out, and merchants keep the market alive for a lone player', () => {
  assert.equal(search(buyer).auctionList.length, 20);
  const cheap = offer(seller, 100);
  offer(seller, 400);
  game.now += 11 * 60 * 1000;
  assert.deepEqual(mine(seller).map((one) => one.i_price), [400]);
  assert.equal(mail(seller)[0].gift_item.i_cnt, 95);
  assert.equal(ask(buyer, 'buyAuctionItem', { rNo: cheap }), 'offerGone');
  game.now += 48 * HOUR;
  assert.deepEqual(mine(seller), []);
  assert.deepEqual([mail(seller)[0].gift_item.i_no, mail(seller)[0].gift_item.i_cnt], [ORE, 10]);
  assert.equal(search(buyer).auctionList.length, 20);
});

test('the search filters, and sorts by each column both ways', () => {
  const sword = offer(seller, 150, { no: SWORD, count: 1 });
  const potions = offer(seller, 100, { no: POTION, count: 5 });
  const has = (filter, rNo) => {
    const found = [];
    for (let limit = 20; ; limit += 20) {
      const page = listOf(search(buyer, { ...filter, limit }));
      if (page.length === 0) return found.includes(rNo);
      found.push(...page);
    }
  };
  for (const [filter, findsSword, findsPotions] of [
    [{}, true, true],
    [{ type: 'EQUIP', part: 'HAND' }, true, false],
    [{ type: 'USE' }, false, true],
    [{ useJob: 2 }, false, true],
    [{ text: ' training sw' }, true, false],
    [{ minLv: 2 }, false, false],
    [{ grade: '|2|3|' }, false, false],
    [{ grade: '|1|' }, true, true],
  ])
    assert.deepEqual([has(filter, sword), has(filter, potions)], [findsSword, findsPotions], JSON.stringify(filter));
  const bread = offer(seller, 100, { no: BREAD, count: 1 });
  assert.ok(has({ type: 'ETC' }, bread), 'whatever is for sale has a type to look for');

  const sorted = { 0: 'i_name', 1: 'i_cnt', 2: 'i_price' };
  for (const [orderType, key] of Object.entries(sorted)) {
    const up = search(buyer, { orderType: Number(orderType), order: 1 }).auctionList.map((one) => one[key]);
    const down = search(buyer, { orderType: Number(orderType), order: 0 }).auctionList.map((one) => one[key]);
    const compare = (a, b) => (typeof a === 'string' ? a.localeCompare(b) : a - b);
    assert.deepEqual(up, [...up].sort(compare), key);
    assert.deepEqual(down, [...down].sort((a, b) => compare(b, a)), key);
  }
});

test('pages neither skip nor repeat an offer while the market changes', () => {
  search(buyer);
  const standing = offersIn(game.store).map(({ item }) => item.rNo);
  const first = listOf(search(buyer));
  buyer.account.gold = 1e9;
  first.slice(0, 3).forEach((rNo) => assert.equal(typeof ask(buyer, 'buyAuctionItem', { rNo }), 'object'));
  offer(seller, 1);
  const second = listOf(search(buyer, { limit: 40 }));
  const again = listOf(search(buyer, { limit: 40 }));
  assert.deepEqual(again.filter((rNo) => second.includes(rNo)).length, 20);
  const seen = new Set([...first, ...second, ...again]);
  for (let limit = 60; limit < 200; limit += 20) {
    for (const rNo of listOf(search(buyer, { limit }))) {
      assert.ok(!seen.has(rNo), `${rNo} comes twice`);
      seen.add(rNo);
    }
  }
  assert.deepEqual(standing.filter((rNo) => !seen.has(rNo)), []);
});

test('who asks for the last page again, or over a new connection, gets all up to there', () => {
  const shown = [20, 40, 60, 80].flatMap((limit) => listOf(search(buyer, { limit })));
  assert.equal(shown.length, 60);
  for (const reader of [buyer, createPlayer(game, 'Reader')])
    assert.deepEqual(listOf(search(reader, { limit: 80 })), shown);
});

test('dear offers wait for the host of the server, who may not decide on their own', () => {
  const review = (player, rNo, pass) => ask(player, 'reviewAuctionItem', { rNo, pass });
  const waiting = (player) => ask(player, 'getReviewList', { orderType: 3, order: 1 });
  const [dear, dearer, own] = [offer(seller, 4000), offer(seller, 5000), offer(host, 6000)];
  assert.equal(mine(seller)[0].isPass, 0);
  assert.equal(ask(buyer, 'buyAuctionItem', { rNo: dear }), 'offerGone');
  assert.equal(waiting(seller), 'notReviewer');
  assert.equal(review(seller, dear, 1), 'notReviewer');
  assert.deepEqual(listOf(waiting(host)), [dear, dearer]);
  assert.equal(review(host, own, 1), 'offerGone');
  review(host, dear, 1);
  review(host, dearer, 0);
  assert.equal(mine(seller)[0].isPass, 1);
  assert.equal(mail(seller)[0].gift_item.i_no, ORE);
  const tabs = ({ account }) => JSON.parse(structureList(account, game.data)[9].s_subTabList).length;
  assert.deepEqual([tabs(host), tabs(seller)], [5, 4]);
});

test('mail comes in pages, the newest first, and what is not taken yet is kept', () => {
  for (let i = 0; i < 12; i++) {
    game.now += 1000;
    ask(seller, 'cancelAuctionItem', { rNo: offer(seller, 100) });
  }
  const pages = [10, 20].map((limit) => ask(seller, 'getPostList', { limit }));
  const numbers = pages.flatMap(({ postList }) => postList.map((letter) => letter.r_no));
  assert.deepEqual(numbers, [...new Set(numbers)].sort((a, b) => b - a));
  assert.deepEqual([numbers.length, pages[0].newPostCount], [12, 12]);

  const [taken, read] = numbers;
  ask(seller, 'receivePost', { rNo: taken });
  assert.match(ask(seller, 'readPost', { rNo: read }).postInfo.title, /^Offer withdrawn#/);
  ask(seller, 'deletePost');
  assert.equal(ask(seller, 'readPost', { rNo: taken }), 'mailGone');
  ask(seller, 'receivePost', { rNo: read });
  game.now += 11 * 24 * HOUR;
  assert.equal(mail(seller).length, 10);
  assert.equal(ask(seller, 'readPost', { rNo: read }), 'mailGone');
});

test('a battle\'s reward is handed out once, by mail or on the result screen', () => {
  seller.account.mail = [{ no: 5, clearNo: 3, itemNo: ORE, count: 2 }];
  ask(seller, 'receivePost', { rNo: 5 });
  assert.equal(ask(seller, 'getBattleRewardItem', { rewardNo: 5 }), 'itemGone');
  assert.deepEqual(ask(seller, 'getBattleRewardInvenList', { clearNo: 3 }).rewardList, []);
});

test('a recipient is found by name; invented characters get no mail', () => {
  const { userNo, cLevel } = ask(seller, 'searchCharacter', { targetName: 'buyer' });
  assert.deepEqual([userNo, cLevel], [buyer.account.no, 1]);
  buyer.character.isInvented = true;
  assert.equal(ask(seller, 'searchCharacter', { targetName: 'Buyer' }), 'notSentTo');
  assert.equal(ask(seller, 'searchCharacter', { targetName: 'Nobody' }), 'noCharacter');
});

test('places for more offers are bought, each dearer than the last', () => {
  [1, 2, 3, 4, 5].forEach(() => offer(seller, 9));
  const more = { rNo: give(seller, ORE), count: 1, price: 9 };
  assert.equal(ask(seller, 'registrationItem', more), 'offersFull');
  assert.deepEqual(ask(seller, 'addAuctionSlot'), { slotCnt: 6, gold: 1000, diamond: 80, seal: 0 });
  assert.equal(typeof ask(seller, 'registrationItem', more), 'object');
  assert.equal(ask(seller, 'addAuctionSlot').diamond, 40);
  assert.equal(ask(seller, 'addAuctionSlot'), 'noDiamonds');
});

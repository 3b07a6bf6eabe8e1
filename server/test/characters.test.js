import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';

import auction from '../auction/requests.js';
import characterInfo from '../characterInfo/requests.js';
import characterSelect from '../characterSelect/requests.js';
import enchant from '../enchant/requests.js';
import gamble from '../gamble/requests.js';
import { salePrice } from '../goods/items.js';
import post from '../post/requests.js';
import shop from '../shop/requests.js';
import { ask, createGame, createPlayer } from '../support/directPlayer.js';

const DAY = 24 * 60 * 60 * 1000;
let game, player;

beforeEach(() => {
  game = createGame({ now: Date.UTC(2026, 11, 25, 3) });
  player = createPlayer(game, 'Host');
  Object.assign(player.account, { gold: 0, slots: 3, characters: [] });
});

let made = 0;

const remove = () => ask(player, characterSelect.removeCharacter, { slotNo: 1 });

/** The first slot's character, made anew. */
function begin(jNo = 1) {
  if (player.account.characters.length > 0) remove();
  ask(player, characterSelect.createCharacter, { slotNo: 1, cName: `New${++made}`, jNo });
  [player.character] = player.account.characters;
}

const undress = () => player.character.items.forEach(({ rNo }) => ask(player, characterInfo.releaseItem, { rNo }));
const sellAll = () => player.goods.bag.forEach(({ rNo, count }) => ask(player, shop.sellInvenItem, { rNo, count }));

test('every job begins with a weapon and clothes that it can put on again', () => {
  for (const { j_no: job } of game.data.jobs) {
    game.now += DAY;
    player.account.slots = 99;
    begin(job);
    const worn = player.character.items.filter(({ slotNo }) => slotNo < 0 && slotNo > -10);
    assert.equal(worn.length, 2);
    assert.ok(worn.every(({ no }) => salePrice(game.data.item(no)) <= 25), `job ${job}`);
    undress();
    for (const { rNo } of worn) assert.equal(typeof ask(player, characterInfo.equipItem, { rNo }), 'object');
  }
});

test('nobody lives on making characters and deleting them', () => {
  for (let i = 0; i < 3; i++) {
    begin();
    undress();
    sellAll();
  }
  const { gold } = player.account;
  assert.ok(gold > 0);

  begin();
  undress();
  Object.assign(player.account, { diamond: 100, seal: 10 });
  const lent = [...player.goods.bag];
  assert.equal(lent.length, 2);
  for (const { rNo } of lent) {
    assert.equal(ask(player, enchant.getDisassembleValue, { rNo }), 'lent');
    assert.equal(ask(player, gamble.registerDevilCube, { rNo }), 'lent');
    assert.equal(ask(player, auction.registrationItem, { rNo, count: 1, price: 10 }), 'notTraded');
    assert.equal(ask(player, post.getPostItemInfo, { rNo }), 'notTraded');
  }
  sellAll();
  assert.deepEqual([player.goods.bag, player.account.gold], [[], gold]);

  begin();
  begin();
  assert.equal(remove(), 'manyRemoved');
  game.now += DAY;
  assert.deepEqual(remove(), {});
});

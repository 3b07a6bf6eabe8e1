import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';

import achievement from '../achievement/requests.js';
import auction from '../auction/requests.js';
import characterInfo from '../characterInfo/requests.js';
import enchant from '../enchant/requests.js';
import fring from '../fring/requests.js';
import gamble from '../gamble/requests.js';
import { awardPrizes } from '../honor/prizes.js';
import { migrate } from '../migration.js';
import post from '../post/requests.js';
import shop from '../shop/requests.js';
import { ask as request, createGame, createPlayer } from '../support/directPlayer.js';
import village from '../village/requests.js';
import { BUILDING } from '../village/structures.js';

const HANDLERS = {
  ...{ ...achievement, ...auction, ...characterInfo, ...enchant },
  ...{ ...fring, ...gamble, ...post, ...shop, ...village },
};
const DAY = 24 * 60 * 60 * 1000;
const [SWORD, ARMOR, ORE, EGG] = [10, 27, 42, 48];
const [GOLD_PRIZE, CLEARED_TEN] = [5101, 101];
let game, player;

beforeEach(() => {
  game = Object.assign(createGame({ now: Date.UTC(2026, 11, 25, 3) }), { address: '' });
  player = createPlayer(game, 'Hero');
  Object.assign(player.character, { level: 30, bagSlots: 200 });
});

const ask = (sKey, params) => request(player, HANDLERS[sKey], params);
const isAllowed = (sKey, params) => typeof ask(sKey, params) === 'object';
const upTo = (count) => Array.from({ length: count }, (_, i) => i);
const give = (no, count, marks) => player.goods.add(no, count, marks)[0].rNo;

/** What each building does for players, in numbers that they meet; all of them grow with each step. */
const DEEDS = {
  storage: () =>
    upTo(120).filter((i) => isAllowed('storageMoveItem', { rNo: give(SWORD), count: 1, targetSlotNo: i + 1 })).length,

  shop() {
    const goods = [1, 2, 3].flatMap((shopNo) => ask('getSaleItemList', { shopNo }).shopItemList);
    return Math.max(...goods.map(({ i_grade }) => i_grade));
  },

  /** How many in a hundred win well whose luck is the worst otherwise. */
  gambling: () =>
    upTo(100).filter((i) => {
      const rolls = [i / 100, 0.999];
      game.random = () => rolls.shift() ?? 0.5;
      return ask('buyGambleItem', { rNo: GOLD_PRIZE }).buyItemList[0].rank < 5;
    }).length,

  smithy() {
    const levels = upTo(12).filter((level) => isAllowed('getEnchantInfo', { rNo: give(SWORD, 1, { enchant: level }) }));
    const recipes = game.data.items.filter(({ i_type }) => i_type === 'RECIPE');
    const gear = (part) => game.data.gearFor(1).find(({ i_part }) => i_part === part).i_no;
    const grades = recipes
      .filter(({ i_no, i_part }) =>
        isAllowed('getMagicEnchantInfo', { rNo: give(gear(i_part)), recipeRNo: give(i_no) }),
      )
      .map(({ i_grade }) => i_grade);
    return [levels.length, Math.max(...grades)];
  },

  records() {
    awardPrizes('honor', [{ people: [player] }], game);
    return player.account.mail.find(({ itemNo }) => itemNo === 7).count;
  },

  achievements() {
    player.character.achievements = { ever: { deeds: { clear: 10 }, announced: [], received: [] } };
    return ask('getAchievementReward', { achNo: CLEARED_TEN }).itemInfoList[0].i_cnt;
  },

  /** For how many days a letter stays that was read. */
  mailbox() {
    const from = game.now;
    player.account.mail = [{ no: 1, at: from, itemNo: ORE, count: 1, isRead: true, isReceived: true }];
    while (ask('getPostList', { limit: 10 }).postList.length > 0) game.now += DAY;
    return (game.now - from) / DAY;
  },

  auction() {
    game.store.data.market = [];
    return upTo(50).filter(() => isAllowed('registrationItem', { rNo: give(ORE), count: 1, price: 1e5 })).length;
  },

  frings() {
    player.character.frings = [{ rNo: 1, no: 1, grade: 1, exp: 0, adventure: { no: 2, dNo: 1, end: 0, rate: 100 } }];
    return ask('exploreReward', { advNo: 2 }).rewardList[0].i_cnt;
  },
};

test('every step of a building that is paid for changes what it names', () => {
  const paid = game.data.structures.filter(({ s_maxGrade }) => s_maxGrade > 1);
  for (const { s_no: no, s_name, s_maxGrade } of paid) {
    const measure = DEEDS[Object.keys(BUILDING).find((name) => BUILDING[name] === no)];
    const grades = upTo(s_maxGrade).map((step) => {
      Object.assign(player.account, { gold: 1e6, diamond: 1e6, storage: [], mail: [] });
      if (step > 0) assert.ok(isAllowed('upgradeStructure', { structureNo: no, costType: 'gold' }), s_name);
      player.character.items = [];
      return [measure()].flat();
    });
    for (const [i, values] of grades.slice(1).entries())
      assert.ok(values.every((value, k) => value > grades[i][k]), `${s_name}: ${JSON.stringify(grades)}`);
  }
});

test('what building achieves belongs to all characters of the account, and is received once', () => {
  const [HAMMER_BADGE, FIRST_STEP, TEN_STEPS] = [8, 108, 109];
  const { account, character } = player;
  const other = createPlayer(game, 'Other').character;
  account.characters.push(other);
  const as = (one, sKey, params) => {
    player.character = one;
    return ask(sKey, params);
  };
  const receive = (one, achNo) => as(one, 'getAchievementReward', { achNo });
  assert.equal(as(other, 'useBadge', { badgeNo: HAMMER_BADGE }), 'badgeNotEarned');
  account.gold = 1e6;
  for (const structureNo of [BUILDING.shop, BUILDING.storage])
    for (let i = 0; i < 4; i++) as(character, 'upgradeStructure', { structureNo, costType: 'gold' });
  for (const one of [character, other]) assert.equal(typeof as(one, 'useBadge', { badgeNo: HAMMER_BADGE }), 'object');
  assert.deepEqual([typeof receive(other, FIRST_STEP), receive(character, FIRST_STEP)], ['object', 'noReward']);
  for (let i = 0; i < 2; i++) as(other, 'upgradeStructure', { structureNo: BUILDING.frings, costType: 'gold' });
  assert.equal(typeof receive(character, TEN_STEPS), 'object', 'both have built');

  // As it was before: each counted for themselves.
  delete account.achievements;
  character.achievements = { ever: { deeds: { build: 8 }, announced: [FIRST_STEP], received: [FIRST_STEP] } };
  delete other.achievements;
  game.store.data.version = 3;
  migrate(game.store, game.data);
  assert.deepEqual([receive(other, FIRST_STEP), typeof receive(other, TEN_STEPS)], ['noReward', 'object']);
});

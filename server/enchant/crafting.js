import { kindRecord, optionsOf } from '../goods/items.js';
import { addTexts, Refusal } from '../refusal.js';
import { BUILDING, effectOf } from '../village/structures.js';
import { drawOptions, findGear, gradeOf, materialList, spendAll } from './enchanting.js';

addTexts({
  otherPart: { kr: '이 장비에는 쓸 수 없는 제작서예요.', en: 'This recipe is for another kind of equipment.' },
  noOptions: { kr: '재설정할 옵션이 없어요.', en: 'This item has no options to reroll.' },
  retryOver: { kr: '할인된 재시도 기회가 끝났어요.', en: 'The offer for another try is over.' },
});

const [ORE, DUST, STONE] = [42, 43, 44];
const JACKPOT = 0.05;

/** What so many of a material turn into: one of these, a few of each. */
const SYNTHESES = {
  1: { count: 10, gold: 50, results: [2, ORE] },
  2: { count: 10, gold: 100, results: [3, DUST] },
  3: { count: 10, gold: 200, results: [4, DUST, STONE] },
  4: { count: 10, gold: 400, results: [5, STONE] },
  5: { count: 3, gold: 600, results: [313, 319, 326] },
};

const RESET_PRICE = 6;
const RETRY_DISCOUNT = 30;
/** How long the result that offers another try may stay open. */
const RETRY_MS = 5 * 60 * 1000;

/** What the player gets, each at its own count, and twice as much by great luck. */
function hand(goods, gains, random) {
  const isJackpot = random() < JACKPOT ? 1 : 0;
  const given = gains.map(([no, count]) => [no, isJackpot ? 2 * count : count]);
  for (const [no, count] of given) goods.add(no, count);
  return { isJackpot, list: given.map(([no, count]) => kindRecord(goods.data.item(no), { i_cnt: count })) };
}

// Magic, out of a recipe.

function magicTerms(goods, rNo, recipeRNo) {
  const item = findGear(goods, rNo);
  const { data } = goods;
  const recipe = goods.find(recipeRNo);
  const kind = goods.kind(recipe);
  const magic = data.magicEnchants.find(({ i_no }) => i_no === kind.i_no);
  if (!magic) throw new Refusal('badRequest');
  if (kind.i_part !== goods.kind(item).i_part) throw new Refusal('otherPart');
  const [, cap] = effectOf(goods.account, BUILDING.smithy, data);
  if (kind.i_grade > cap) throw new Refusal('smallSmithy');
  const isPrecious = kind.i_grade > 3;
  return {
    ...{ item, recipe, magic, price: isPrecious ? 8 * kind.i_grade : 250 * kind.i_grade },
    ...{ currency: isPrecious ? 'DIAMOND' : 'GOLD' },
    materials: kind.materialList.map(({ i_no, i_cnt }) => [i_no, i_cnt]),
  };
}

export function magicInfo(goods, rNo, recipeRNo) {
  const { recipe, magic, price, currency, materials } = magicTerms(goods, rNo, recipeRNo);
  return {
    recipeInfo: { ...goods.record(recipe), me_no: magic.me_no, materialList: materialList(goods, materials) },
    ...{ goldPrice: currency === 'GOLD' ? price : 0, diamondPrice: currency === 'DIAMOND' ? price : 0 },
    priceType: currency.toLowerCase(),
  };
}

export function addMagic(goods, rNo, recipeRNo) {
  const { item, magic, price, currency, materials } = magicTerms(goods, rNo, recipeRNo);
  goods.pay(price, currency);
  goods.take(recipeRNo, 1);
  spendAll(goods, materials);
  item.magic = magic.me_no;
  return { itemInfo: goods.record(item) };
}

// Gear broken up into materials.

/** All that may remain needs room beside the slot that the item leaves. */
function remainsOf(goods, item) {
  const grade = gradeOf(goods, item);
  const remains = [[grade, 2 + grade], [ORE, 2 + grade], grade > 1 && [DUST, grade], grade > 2 && [STONE, grade - 2]];
  const possible = remains.filter(Boolean);
  goods.needRoom(goods.slotsFor(possible.map(([no, count]) => ({ no, count }))) - 1);
  return possible;
}

export function dismantleInfo(goods, rNo) {
  const remains = remainsOf(goods, findGear(goods, rNo));
  return { materialList: remains.map(([no]) => kindRecord(goods.data.item(no), { i_cnt: 1 })) };
}

/** What enchanting has added gives more of everything. */
export function dismantle(goods, rNo, random) {
  const item = findGear(goods, rNo);
  const remains = remainsOf(goods, item);
  goods.take(rNo);
  const bonus = item.enchant ?? 0;
  const gains = remains
    .map(([no, most]) => [no, Math.floor(random() * (most + 1)) + Math.floor(bonus / 3)])
    .filter(([, count], i) => count > 0 || i === 0)
    .map(([no, count]) => [no, Math.max(1, count)]);
  const { isJackpot, list } = hand(goods, gains, random);
  return { itemList: list, isJackpot };
}

// Materials turned into others.

function synthesisOf(goods, rNo) {
  const item = goods.find(rNo);
  const synthesis = SYNTHESES[item.no];
  if (!synthesis) throw new Refusal('badRequest');
  if (item.count < synthesis.count) throw new Refusal('fewMaterials');
  goods.needRoom();
  return synthesis;
}

function synthesize(goods, rNo, random) {
  const { count, gold, results } = synthesisOf(goods, rNo);
  goods.pay(gold);
  goods.take(rNo, count);
  const no = results[Math.floor(random() * results.length)];
  const { isJackpot, list } = hand(goods, [[no, 1 + Math.floor(random() * 3)]], random);
  return { materialList: list, isJackpot };
}

// New options for gear. Whoever dislikes them may try again at once, for less.

function resetPrice(goods, item) {
  if (optionsOf(item, goods.kind(item), goods.data).length === 0) throw new Refusal('noOptions');
  return RESET_PRICE * gradeOf(goods, item);
}

const retryPrice = (price) => Math.ceil((price * (100 - RETRY_DISCOUNT)) / 100);

function resetOptions(goods, rNo, wantsRetry, { clock, random }) {
  const item = findGear(goods, rNo);
  const { character, data } = goods;
  const price = resetPrice(goods, item);
  const { rNo: lastReset, until = 0 } = character.retryOffer ?? {};
  if (wantsRetry && (lastReset !== rNo || clock() > until)) throw new Refusal('retryOver');
  goods.pay(wantsRetry ? retryPrice(price) : price, 'DIAMOND');
  const beforeItem = goods.record(item);
  item.options = drawOptions(optionsOf(item, goods.kind(item), data).length, gradeOf(goods, item), data, random);
  character.retryOffer = { rNo, until: clock() + RETRY_MS };
  return { beforeItem, afterItem: goods.record(item), discount: RETRY_DISCOUNT, retryPrice: retryPrice(price) };
}

// Clients ask for both in the same way.

const isGear = (goods, rNo) => goods.kind(goods.find(rNo)).i_type === 'EQUIP';

export function synthesisInfo(goods, rNo) {
  if (isGear(goods, rNo)) return { materialList: [], resetPrice: resetPrice(goods, goods.find(rNo)) };
  const { gold, results } = synthesisOf(goods, rNo);
  return {
    materialList: results.map((no) => kindRecord(goods.data.item(no), { i_cnt: 1 })),
    synthesisPrice: gold,
  };
}

export const synthesis = (goods, rNo, wantsRetry, game) =>
  isGear(goods, rNo) ? resetOptions(goods, rNo, wantsRetry, game) : synthesize(goods, rNo, game.random);

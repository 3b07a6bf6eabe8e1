import { addTexts, Refusal } from '../refusal.js';
import { findFring, fringRecord, fringsOf, grow, levelOf, MAX_GRADE, MAX_LEVEL, missingExp } from './records.js';

addTexts({
  notEgg: { kr: '프링이 깨어날 수 있는 알을 넣어 주세요.', en: 'Only an egg can become a fring.' },
  notFringFood: { kr: '프링이 먹지 않는 아이템이에요.', en: 'Frings do not eat this.' },
  fringGrown: { kr: '이미 다 자란 프링이에요.', en: 'This fring is fully grown.' },
  fringNotGrown: { kr: '프링이 30레벨이 되어야 해요.', en: 'The fring must reach level 30 first.' },
});

/** Of a hundred eggs, how many hold a fring of each grade, and the gold that waking it costs. */
const EGGS = [
  { grade: 1, chance: 48, price: 200 },
  { grade: 2, chance: 30, price: 400 },
  { grade: 3, chance: 14, price: 800 },
  { grade: 4, chance: 6, price: 1600 },
  { grade: 5, chance: 2, price: 3000 },
];

/** Who is inside is settled with the first look, so that looking again changes nothing. */
function lookInside({ goods, character }, rNo, { data, random }) {
  if (!goods.kind(goods.find(rNo)).i_desc?.hatches) throw new Refusal('notEgg');
  character.unborn ??= drawKind(data, random);
  const { f_grade: grade } = data.frings.find(({ f_no }) => f_no === character.unborn);
  return { fring: { no: character.unborn, grade, exp: 0 }, price: EGGS[grade - 1].price };
}

function drawKind({ frings }, random) {
  let luck = random() * 100;
  const { grade } = EGGS.find(({ chance }) => (luck -= chance) < 0) ?? EGGS[0];
  const kinds = frings.filter(({ f_grade }) => f_grade === grade);
  return kinds[Math.floor(random() * kinds.length)].f_no;
}

export function summonInfo(player, rNo, game) {
  const { fring, price } = lookInside(player, rNo, game);
  return { summonInfo: fringRecord(fring, game), summonPrice: price };
}

export function summon(player, rNo, game) {
  const { goods, character } = player;
  // Whoever has not looked would be told no until the price suits them.
  if (!character.unborn) throw new Refusal('badRequest');
  const { fring, price } = lookInside(player, rNo, game);
  goods.pay(price);
  goods.take(rNo, 1);
  delete character.unborn;
  fringsOf(character).push({ rNo: game.store.nextNo(), ...fring });
  return goods.wallet;
}

/** A fring eats the whole stack, but no more than it needs to be grown up. */
function measureMeal({ goods, character }, { rNo, fringRNo }, { data }) {
  const food = goods.find(rNo);
  const fring = findFring(character, fringRNo);
  const value = goods.kind(food).i_desc?.fringExp;
  if (!value) throw new Refusal('notFringFood');
  if (levelOf(fring, data) >= MAX_LEVEL) throw new Refusal('fringGrown');
  const count = Math.min(food.count, Math.ceil(missingExp(fring, data) / value));
  return { fring, count, exp: count * value };
}

export function mealInfo(player, params, game) {
  const { fring, count, exp } = measureMeal(player, params, game);
  const fed = { ...fring };
  grow(fed, exp, game.data);
  return { afterFring: fringRecord(fed, game), foodCnt: count };
}

export function feed(player, params, game) {
  const { fring, count, exp } = measureMeal(player, params, game);
  player.goods.take(params.rNo, count);
  return { ...grow(fring, exp, game.data), afterFring: fringRecord(fring, game) };
}

/** Grown frings are reborn in the next grade; those of the last one go free and leave diamonds behind. */
export function upgrade({ goods, character }, rNo, game) {
  const fring = findFring(character, rNo);
  if (fring.adventure) throw new Refusal('fringAway');
  if (levelOf(fring, game.data) < MAX_LEVEL) throw new Refusal('fringNotGrown');
  if (fring.grade >= MAX_GRADE) {
    character.frings = fringsOf(character).filter((one) => one !== fring);
    goods.earn(game.data.gameConfig.fringReleaseDiamondCnt, 'DIAMOND');
    return { isDelete: 1, ...goods.wallet };
  }
  Object.assign(fring, { grade: fring.grade + 1, exp: 0 });
  return { fringInfo: fringRecord(fring, game) };
}

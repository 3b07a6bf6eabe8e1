import { kindRecord, optionsOf } from '../goods/items.js';
import { addTexts, Refusal } from '../refusal.js';
import { BUILDING, effectOf, structureGrade } from '../village/structures.js';

addTexts({
  onlyGear: { kr: '장비만 할 수 있어요.', en: 'This works on equipment only.' },
  fullyEnchanted: { kr: '더 이상 강화할 수 없어요.', en: 'This item cannot be enchanted any further.' },
  smallSmithy: { kr: '대장간의 단계가 낮아요.', en: 'Your smithy is not advanced enough.' },
  lowTicket: { kr: '지금 단계보다 높은 강화권이 필요해요.', en: 'This ticket would not improve the item.' },
  notReadyToTranscend: { kr: '+7부터 초월할 수 있어요.', en: 'Only items from +7 on can be transcended.' },
  hasTranscended: { kr: '이미 초월한 장비예요.', en: 'This item has already been transcended.' },
});

const [ORE, DUST, STONE, STAR_SHARD] = [42, 43, 44, 5];

/** How likely an item of each level becomes better, in percent; diamonds and a greater smithy help. */
const CHANCES = [100, 95, 90, 80, 70, 60, 50, 42, 35, 28, 22, 16];
const DIAMOND_HELP = 15;
const SMITHY_HELP = 2;

/** From these levels on, a failure may cost a level, or the item. */
const RISKY = 3;
const DEADLY = 6;
/** What became of the item, as clients read it. */
const RESULT = { broken: 0, better: 1, unchanged: 2, worse: 3 };

/** Above this level each further one opens one more option, the last one first. */
const LEVEL_BEFORE_OPTIONS = 6;
const MAX_GRADE = 5;
const TRANSCENDED_GAIN = 0.3;

export function findGear(goods, rNo) {
  const item = goods.find(rNo);
  if (goods.kind(item).i_type !== 'EQUIP') throw new Refusal('onlyGear');
  return item;
}

export const gradeOf = (goods, item) => item.grade ?? goods.kind(item).i_grade;
const levelOf = ({ enchant = 0 }) => enchant;

export const materialList = ({ data }, materials) =>
  materials.map(([no, count]) => kindRecord(data.item(no), { i_cnt: count }));

export function spendAll(goods, materials) {
  for (const [no, count] of materials) goods.spend(no, count);
}

/** Options that an item of that grade may get by chance, as a list of [number, value]. */
export function drawOptions(count, grade, { itemOptions }, random) {
  return Array.from({ length: count }, () => {
    const { o_no: no, o_value: value } = itemOptions[Math.floor(random() * itemOptions.length)];
    return [no, Math.ceil(((value * grade) / 3) * (0.7 + 0.6 * random()))];
  });
}

/** `makeOptions` fills the options that the level opens; they close again below it. */
function setLevel(goods, item, level, makeOptions) {
  const opened = (at) => Math.max(0, at - LEVEL_BEFORE_OPTIONS);
  const change = opened(level) - opened(levelOf(item));
  const kind = goods.kind(item);
  const options = optionsOf(item, kind, goods.data);
  const own = kind.i_optAbil?.length ?? 0;
  if (change > 0) item.options = [...options, ...makeOptions(change)];
  if (change < 0) item.options = options.slice(0, Math.max(own, options.length + change));
  item.enchant = level;
}

/** What the item will be. Nobody knows yet which options it gets. */
function preview(goods, item, level) {
  const better = { ...item };
  setLevel(goods, better, level, (count) => Array(count).fill([0, 0]));
  return goods.record(better);
}

// One level more, for materials and gold or diamonds.

function termsOf(goods, item) {
  const { account, data } = goods;
  const level = levelOf(item);
  const [cap] = effectOf(account, BUILDING.smithy, data);
  if (level >= data.gameConfig.maxEnchantLevel) throw new Refusal('fullyEnchanted');
  if (level >= cap) throw new Refusal('smallSmithy');
  const chance = CHANCES[level] + SMITHY_HELP * (structureGrade(account, BUILDING.smithy, data) - 1);
  const grade = gradeOf(goods, item);
  return {
    chances: { GOLD: Math.min(100, chance), DIAMOND: Math.min(100, chance + DIAMOND_HELP) },
    prices: { GOLD: 50 * grade * (level + 1), DIAMOND: 2 + grade + level },
    materials: [
      [ORE, 2 + level],
      [DUST, level - 1],
      [STONE, level - 5],
    ].slice(0, 1 + (level >= RISKY) + (level >= DEADLY)),
  };
}

export function enchantInfo(goods, rNo) {
  const item = findGear(goods, rNo);
  const { chances, prices, materials } = termsOf(goods, item);
  return {
    ...{ beforeItem: goods.record(item), afterItem: preview(goods, item, levelOf(item) + 1) },
    ...{ goldPercent: chances.GOLD, diamondPercent: chances.DIAMOND, gold: prices.GOLD, diamond: prices.DIAMOND },
    materialList: materialList(goods, materials),
  };
}

export function enchant(goods, rNo, currency, random) {
  const item = findGear(goods, rNo);
  const { chances, prices, materials } = termsOf(goods, item);
  if (!Object.hasOwn(prices, currency)) throw new Refusal('badRequest');
  goods.pay(prices[currency], currency);
  spendAll(goods, materials);
  if (random() * 100 >= chances[currency]) return fail(goods, item, random);
  const grade = gradeOf(goods, item);
  setLevel(goods, item, levelOf(item) + 1, (count) => drawOptions(count, grade, goods.data, random));
  return { condition: RESULT.better, afterItem: goods.record(item) };
}

/** Its durability may save the item; the more of it is used up, the less likely. */
function fail(goods, item, random) {
  const level = levelOf(item);
  if (level < RISKY) return { condition: RESULT.unchanged, afterItem: goods.record(item) };
  const condition = level >= DEADLY && random() < 0.5 ? RESULT.broken : RESULT.worse;
  const { maxEnchantDuration: full } = goods.data.gameConfig;
  const durability = item.dura ?? full;
  // Clients count the durability of a broken item down by themselves.
  const broken = goods.record(item);
  const duraUsed = random() * full < durability ? 1 : 0;
  if (duraUsed) {
    item.dura = durability - 1;
  } else if (condition === RESULT.broken) {
    goods.split(item, item.count);
  } else {
    setLevel(goods, item, level - 1);
  }
  return { condition, duraUsed, afterItem: condition === RESULT.broken ? broken : goods.record(item) };
}

// A ticket leads to its own level, without fail.

function findTicket(goods, rNo) {
  const { enchantTo } = goods.kind(goods.find(rNo)).i_desc ?? {};
  if (!enchantTo) throw new Refusal('badRequest');
  return enchantTo;
}

export function ticketInfo(goods, rNo, ticketRNo) {
  const item = findGear(goods, rNo);
  const afterItem = preview(goods, item, findTicket(goods, ticketRNo));
  const free = { goldPercent: 100, diamondPercent: 100, gold: 0, diamond: 0 };
  return { beforeItem: goods.record(item), afterItem, ...free, materialList: [] };
}

export function enchantByTicket(goods, rNo, ticketRNo, random) {
  const item = findGear(goods, rNo);
  const level = findTicket(goods, ticketRNo);
  if (level <= levelOf(item)) throw new Refusal('lowTicket');
  goods.take(ticketRNo, 1);
  setLevel(goods, item, level, (count) => drawOptions(count, gradeOf(goods, item), goods.data, random));
  return { condition: RESULT.better, afterItem: goods.record(item) };
}

// Transcended, once: a higher grade and a greater ability of its own.

function transcended(goods, rNo) {
  const item = findGear(goods, rNo);
  const { i_part: part, i_baseAbil: ability = 0 } = goods.kind(item);
  if (part === 'RUNE') throw new Refusal('onlyGear');
  if (levelOf(item) <= LEVEL_BEFORE_OPTIONS) throw new Refusal('notReadyToTranscend');
  if (item.transcended) throw new Refusal('hasTranscended');
  const grade = gradeOf(goods, item);
  const plain = item.base ?? ability;
  const base = plain + Math.ceil(plain * TRANSCENDED_GAIN);
  return {
    item,
    changes: { base, grade: Math.min(MAX_GRADE, grade + 1), transcended: true },
    materials: [
      [DUST, 10 * grade],
      [STONE, 5 * grade],
      [STAR_SHARD, grade],
    ],
  };
}

export function transcendInfo(goods, rNo) {
  const { item, changes, materials } = transcended(goods, rNo);
  return {
    ...{ beforeItem: goods.record(item), afterItem: goods.record({ ...item, ...changes }) },
    materialList: materialList(goods, materials),
  };
}

export function transcend(goods, rNo) {
  const { item, changes, materials } = transcended(goods, rNo);
  spendAll(goods, materials);
  Object.assign(item, changes);
  return { afterItem: goods.record(item) };
}

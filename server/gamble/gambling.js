import { draw } from '../goods/consume.js';
import { kindRecord } from '../goods/items.js';
import { Refusal } from '../refusal.js';
import { BUILDING, effectOf } from '../village/structures.js';

/** What turns up one time in five or less is good: the building makes it likelier, by so many in a hundred. */
const isGood = ([weight]) => weight <= 20;

function drawWithLuck(chances, { account, data }, random) {
  const isLucky = random() * 100 < effectOf(account, BUILDING.gambling, data);
  return draw(isLucky ? chances.filter(isGood) : chances, random);
}

/** Equipment whose kind is known, and nothing else. */
const gearOffers = ({ gambles: { gear, names, desc } }) =>
  gear.flatMap(({ firstNo, parts, price, priceType, chances }) =>
    parts.map((part, i) => {
      const look = { i_name: names[part], i_type: 'EQUIP', i_part: part, i_imgNo: 0, i_grade: chances[0][1] };
      const rules = { i_level: 1, i_reqLevel: 1, i_useJob: 0, i_isBundle: 0, i_isUnknown: 1, i_desc: { desc } };
      return { no: firstNo + i, part, price, priceType, chances, kind: { i_no: firstNo + i, ...look, ...rules } };
    }),
  );

/** A prize that is drawn is bought one at a time, though its kind comes in stacks. */
const prizeOffers = (data) =>
  data.gambles.prizes.map((offer) => ({
    ...offer,
    kind: { ...data.item(offer.item), ...(offer.chances && { i_isBundle: 0 }) },
  }));

const TABS = { 1: gearOffers, 2: prizeOffers };

const findOffer = (no, data) =>
  Object.values(TABS)
    .flatMap((offersOf) => offersOf(data))
    .find((offer) => offer.no === no);

/** The kind of an offer that is none of the game's items. */
export const mysteryKind = (no, data) => findOffer(no, data)?.kind;

export function gambleOffers(gambleNo, data) {
  if (!Object.hasOwn(TABS, gambleNo)) throw new Refusal('badRequest');
  return TABS[gambleNo](data).map(({ no, kind, price, priceType }, i) =>
    kindRecord({ ...kind, i_price: price, i_priceType: priceType }, { i_cnt: 1, i_slotNo: i + 1, gambleNo: no }),
  );
}

/** Gives what was drawn, as the client reads it. Money has a "rank", 1 for the greatest prize. */
export function gamble(goods, no, random) {
  const { data } = goods;
  const offer = findOffer(no, data);
  if (!offer?.chances) throw new Refusal('notSold');
  goods.pay(offer.price, offer.priceType);
  if (offer.part) goods.needRoom();
  const [drawn] = drawWithLuck(offer.chances, goods, random);
  if (offer.part) return goods.records(goods.add(drawGear(offer.part, drawn, goods, random)));
  goods.add(offer.item, drawn);
  const rank = offer.chances.findIndex(([, amount]) => amount === drawn) + 1;
  return [kindRecord(offer.kind, { i_cnt: drawn, rank })];
}

function drawGear(part, grade, { character, data }, random) {
  const kinds = data.gearFor(character.job).filter(({ i_part, i_grade }) => i_part === part && i_grade === grade);
  return kinds[Math.floor(random() * kinds.length)].i_no;
}

/** Closed boxes are sold by the piece, like a shop's goods: their luck comes when they are opened. */
export const isBox = (no, data) => data.gambles.prizes.some((offer) => offer.no === no && !offer.chances);

export function buyBoxes(goods, no, count) {
  const { item, price, priceType } = findOffer(no, goods.data);
  goods.pay(price * count, priceType);
  return goods.add(item, count);
}

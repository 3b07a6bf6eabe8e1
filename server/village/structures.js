import { forClient } from '../gameData.js';
import { addTexts, Refusal } from '../refusal.js';

addTexts({
  fullyBuilt: { kr: '이미 최고 단계인 건물이에요.', en: 'This building cannot grow any further.' },
});

/** The buildings whose grade counts in other rules, by their number. */
export const BUILDING = {
  storage: 1,
  shop: 2,
  gambling: 3,
  smithy: 4,
  records: 6,
  achievements: 7,
  mailbox: 8,
  auction: 9,
  arena: 11,
  frings: 12,
};

const CURRENCIES = ['GOLD', 'DIAMOND'];

/** Buildings belong to the account, like the gold that pays for them. */
export function structureGrade(account, no, data) {
  return account.structures?.[no] ?? data.structures.find((one) => one.s_no === no).s_grade;
}

/** How often the account has had its buildings raised. */
export const stepsBuilt = (account, data) =>
  data.structures.reduce((sum, { s_no, s_grade }) => sum + structureGrade(account, s_no, data) - s_grade, 0);

/** What a building does for the account, in the numbers that its description names. */
export function effectOf(account, no, data) {
  return data.structures.find((one) => one.s_no === no).effect[structureGrade(account, no, data) - 1];
}

export function structureList(account, data) {
  return data.structures.map(({ effect, ...structure }) =>
    forClient({
      ...structure,
      s_grade: structureGrade(account, structure.s_no, data),
      s_subTabList: tabsFor(account, structure, data),
    }),
  );
}

/** The last tab of the auction house is for those who may review offers. */
const tabsFor = (account, { s_no, s_subTabList }, { store }) =>
  s_no === BUILDING.auction && !mayReview(account, store) ? s_subTabList.slice(0, -1) : s_subTabList;

/** Whose server it is, which is the first one who has signed up, and accounts marked with `isReviewer`. */
export function mayReview(account, store) {
  const isInvented = ({ characters }) => characters.some((character) => character.isInvented);
  return account.isReviewer ?? store.data.accounts.find((one) => !isInvented(one)) === account;
}

/** Costs stand under the grade that a building has before the work. */
export function upgrade({ account, goods }, no, costType, data) {
  const structure = data.structures.find((one) => one.s_no === no);
  const costNo = CURRENCIES.indexOf(String(costType).toUpperCase());
  if (!structure?.s_isEnable || costNo < 0) throw new Refusal('badRequest');
  const grade = structureGrade(account, no, data);
  if (grade >= structure.s_maxGrade) throw new Refusal('fullyBuilt');
  goods.pay(structure.s_costList[grade][costNo], CURRENCIES[costNo]);
  account.structures = { ...account.structures, [no]: grade + 1 };
}

import { clockText } from '../calendar.js';
import { addTexts, Refusal } from '../refusal.js';

addTexts({
  fringGone: { kr: '함께 있지 않은 프링이에요.', en: 'This fring is not with you.' },
  fringAway: { kr: '모험 중인 프링이에요.', en: 'This fring is away on an adventure.' },
});

/*
 * A fring is `{ rNo, no, grade, exp }`, with an `adventure` while it is away: `{ no, dNo, end, rate }`. It belongs to a
 * character, who also has `fringSlots`: how many may be away at once.
 */
export const MAX_LEVEL = 30;
export const MAX_GRADE = 5;

export const fringsOf = (character) => (character.frings ??= []);

export function findFring(character, rNo) {
  const fring = fringsOf(character).find((one) => one.rNo === rNo);
  if (!fring) throw new Refusal('fringGone');
  return fring;
}

export const kindOf = ({ no }, data) => data.frings.find(({ f_no }) => f_no === no);

/** What a grade needs for each level: the first entry is level 1. */
const expList = ({ grade }, data) => data.fringExpLists[grade - 1];
export const levelOf = (fring, data) => expList(fring, data).filter((exp) => exp <= fring.exp).length;
export const missingExp = (fring, data) => Math.max(0, expList(fring, data)[MAX_LEVEL - 1] - fring.exp);

/** Adds experience, up to the last level, and returns what the result screen shows of it. */
export function grow(fring, exp, data) {
  const level = levelOf(fring, data);
  const rewardExp = Math.min(exp, missingExp(fring, data));
  fring.exp += rewardExp;
  return { rewardExp, isLevelUp: levelOf(fring, data) > level ? 1 : 0 };
}

/** Every member goes along each time, since clients keep what they aren't told. */
export function fringRecord(fring, { data, clock }) {
  const { no = 0, dNo = 0, end } = fring.adventure ?? {};
  return {
    ...kindOf(fring, data),
    ...{ r_no: fring.rNo ?? 0, f_level: levelOf(fring, data), f_exp: fring.exp, f_grade: fring.grade },
    ...{ adv_no: no, d_no: dNo, is_complete: end <= clock() ? 1 : 0 },
    end_date: end ? clockText(end) : '',
  };
}

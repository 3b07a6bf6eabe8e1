import { dayNumber } from '../calendar.js';
import { kindRecord } from '../goods/items.js';
import { notify } from '../notify.js';
import { Refusal } from '../refusal.js';
import { BUILDING, effectOf } from '../village/structures.js';

/** In the order of the achievement hall's tabs. */
const TYPES = ['DAILY', 'COMMON', 'JOB', 'HIDDEN', 'EVENT'];

const newRecord = () => ({ deeds: {}, announced: [], received: [] });

/** How often a character has done what achievements wait for, and which of them were reached: today, and ever. */
function recordsOf(character, now) {
  const records = (character.achievements ??= { ever: newRecord() });
  const day = dayNumber(now);
  if (records.today?.day !== day) records.today = { day, ...newRecord() };
  return records;
}

const recordFor = ({ ach_type: type }, character, now) =>
  recordsOf(character, now)[type === 'DAILY' ? 'today' : 'ever'];

const achievementsOf = (character, data) =>
  data.achievements.filter(({ ach_jNo: job }) => !job || job === character.job);

function stateOf(achievement, character, now) {
  const { deeds, received } = recordFor(achievement, character, now);
  const { ach_no: no, ach_endCnt: goal, deed } = achievement;
  const count = deed === 'level' ? character.level : (deeds[deed] ?? 0);
  return {
    currentCnt: Math.min(count, goal),
    isComplete: count >= goal ? 1 : 0,
    isReceived: received.includes(no) ? 1 : 0,
  };
}

/** Counts deeds, as `{ clear: 1, gold: 250 }`, and congratulates on what they have achieved. */
export function countDeeds({ account, character }, counts, game) {
  const now = game.clock();
  const { today, ever } = recordsOf(character, now);
  for (const { deeds } of [today, ever])
    for (const [deed, count] of Object.entries(counts)) deeds[deed] = (deeds[deed] ?? 0) + count;

  for (const achievement of achievementsOf(character, game.data)) {
    const { announced } = recordFor(achievement, character, now);
    if (announced.includes(achievement.ach_no) || !stateOf(achievement, character, now).isComplete) continue;
    announced.push(achievement.ach_no);
    congratulate(account, achievement, game);
  }
}

function congratulate(account, { ach_no: no, ach_type: type }, game) {
  notify(game, account, ({ data }) => {
    const { ach_desc: title } = data.achievements.find((one) => one.ach_no === no);
    const badge = data.badges.find(({ achievements }) => achievements.includes(no));
    return {
      sKey: 'achievementComplete',
      achievementType: type,
      msg: title,
      ...(badge && { isBadge: 1, b_no: badge.b_no, b_name: badge.b_name }),
    };
  });
}

/** The achievement that earns a character a badge: some badges have one for each job. */
export const achievementFor = ({ achievements }, character, data) =>
  achievementsOf(character, data).find(({ ach_no: no }) => achievements.includes(no));

export const isAchieved = (badge, character, now, data) =>
  stateOf(achievementFor(badge, character, data), character, now).isComplete === 1;

/** The hall adds to each stack, the more the higher it is built. */
function rewardsOf({ rewards }, { account }, data) {
  const extra = effectOf(account, BUILDING.achievements, data);
  return rewards.map(({ itemNo, count }) => {
    const item = data.item(itemNo);
    return kindRecord(item, { i_cnt: item.i_isBundle ? count + extra : count });
  });
}

/** What waits to be received comes first, what has been received last. */
const orderOf = ({ isComplete, isReceived }) => (isReceived ? 2 : isComplete ? 0 : 1);

/** What is hidden shows only once it is done. */
export function achievementList(player, tab, { clock, data }) {
  const { character } = player;
  return achievementsOf(character, data)
    .filter(({ ach_type: type }) => type === TYPES[tab - 1])
    .map(({ rewards, deed, ...achievement }) => ({
      ...achievement,
      ...stateOf({ ...achievement, deed }, character, clock()),
      rewardList: rewardsOf({ rewards }, player, data),
    }))
    .filter(({ ach_type: type, isComplete }) => type !== 'HIDDEN' || isComplete)
    .sort((a, b) => orderOf(a) - orderOf(b));
}

export function receiveAchievement(player, no, { clock, data }) {
  const { character, goods } = player;
  const achievement = achievementsOf(character, data).find((one) => one.ach_no === no);
  const state = achievement && stateOf(achievement, character, clock());
  if (!state?.isComplete || state.isReceived) throw new Refusal('noReward');
  const rewards = rewardsOf(achievement, player, data);
  for (const item of rewards) goods.add(item.i_no, item.i_cnt);
  recordFor(achievement, character, clock()).received.push(no);
  return rewards;
}

/** How many rewards wait in each tab of the hall. */
export function waitingRewards({ character }, { clock, data }) {
  const isWaiting = (achievement) => {
    const { isComplete, isReceived } = stateOf(achievement, character, clock());
    return isComplete && !isReceived;
  };
  const waiting = achievementsOf(character, data).filter(isWaiting);
  return TYPES.map((type) => ({ ach_type: type, cnt: waiting.filter((one) => one.ach_type === type).length }));
}

export function dailyMissions({ character }, { clock, data }) {
  return data.achievements
    .filter(({ ach_type: type }) => type === 'DAILY')
    .map((mission) => ({ ach_type: 'DAILY', ach_no: mission.ach_no, ...stateOf(mission, character, clock()) }));
}

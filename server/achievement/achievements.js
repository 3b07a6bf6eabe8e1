import { dayNumber } from '../calendar.js';
import { kindRecord } from '../goods/items.js';
import { notify } from '../notify.js';
import { Refusal } from '../refusal.js';
import { BUILDING, effectOf, stepsBuilt } from '../village/structures.js';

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

/** Buildings belong to the account, and so does what they achieve. */
const recordFor = ({ ach_type: type, deed }, { account, character }, { clock }) =>
  deed === 'build'
    ? (account.achievements ??= newRecord())
    : recordsOf(character, clock())[type === 'DAILY' ? 'today' : 'ever'];

/** What does not need counting, by the deed's name. */
const KNOWN_DEEDS = {
  level: ({ character }) => character.level,
  build: ({ account }, { data }) => stepsBuilt(account, data),
};

const achievementsOf = (character, data) =>
  data.achievements.filter(({ ach_jNo: job }) => !job || job === character.job);

function stateOf(achievement, player, game) {
  const { deeds, received } = recordFor(achievement, player, game);
  const { ach_no: no, ach_endCnt: goal, deed } = achievement;
  const count = KNOWN_DEEDS[deed]?.(player, game) ?? deeds[deed] ?? 0;
  return {
    currentCnt: Math.min(count, goal),
    isComplete: count >= goal ? 1 : 0,
    isReceived: received.includes(no) ? 1 : 0,
  };
}

/** Counts deeds, as `{ clear: 1, gold: 250 }`, and congratulates on what they have achieved. */
export function countDeeds({ account, character }, counts, game) {
  const { today, ever } = recordsOf(character, game.clock());
  for (const { deeds } of [today, ever])
    for (const [deed, count] of Object.entries(counts)) deeds[deed] = (deeds[deed] ?? 0) + count;

  for (const achievement of achievementsOf(character, game.data)) {
    const { announced } = recordFor(achievement, { account, character }, game);
    const isComplete = stateOf(achievement, { account, character }, game).isComplete === 1;
    if (announced.includes(achievement.ach_no) || !isComplete) continue;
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

export const isAchieved = (badge, player, game) =>
  stateOf(achievementFor(badge, player.character, game.data), player, game).isComplete === 1;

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
export function achievementList(player, tab, game) {
  const { data } = game;
  return achievementsOf(player.character, data)
    .filter(({ ach_type: type }) => type === TYPES[tab - 1])
    .map(({ rewards, deed, ...achievement }) => ({
      ...achievement,
      ...stateOf({ ...achievement, deed }, player, game),
      rewardList: rewardsOf({ rewards }, player, data),
    }))
    .filter(({ ach_type: type, isComplete }) => type !== 'HIDDEN' || isComplete)
    .sort((a, b) => orderOf(a) - orderOf(b));
}

export function receiveAchievement(player, no, game) {
  const { character, goods } = player;
  const { data } = game;
  const achievement = achievementsOf(character, data).find((one) => one.ach_no === no);
  const state = achievement && stateOf(achievement, player, game);
  if (!state?.isComplete || state.isReceived) throw new Refusal('noReward');
  const rewards = rewardsOf(achievement, player, data);
  for (const item of rewards) goods.add(item.i_no, item.i_cnt);
  recordFor(achievement, player, game).received.push(no);
  return rewards;
}

/** How many rewards wait in each tab of the hall. */
export function waitingRewards(player, game) {
  const isWaiting = (achievement) => {
    const { isComplete, isReceived } = stateOf(achievement, player, game);
    return isComplete && !isReceived;
  };
  const waiting = achievementsOf(player.character, game.data).filter(isWaiting);
  return TYPES.map((type) => ({ ach_type: type, cnt: waiting.filter((one) => one.ach_type === type).length }));
}

export function dailyMissions(player, game) {
  return game.data.achievements
    .filter(({ ach_type: type }) => type === 'DAILY')
    .map((mission) => ({ ach_type: 'DAILY', ach_no: mission.ach_no, ...stateOf(mission, player, game) }));
}

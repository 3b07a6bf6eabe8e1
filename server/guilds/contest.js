import { dayNumber } from '../calendar.js';
import { announce } from '../guildPeople.js';
import { deliver } from '../mail.js';
import { dateText, guildsIn, membersOf } from './records.js';

const DAY_MS = 24 * 60 * 60 * 1000;
const MEDALS = ['gold', 'silver', 'bronze', 'bronze', 'bronze'];

/** The contest that runs on that day, or the last one: its number is that of its first day. */
function contestAt(ms, { events: { guild } }) {
  const sinceFirst = (new Date(ms).getDay() - guild.firstWeekday + 7) % 7;
  return { no: dayNumber(ms) - sinceFirst, firstDay: ms - sinceFirst * DAY_MS, isRunning: sinceFirst < guild.days };
}

/** "eventInfo" of the rankings; null while no contest runs. */
export function contestInfo({ address, clock, data }) {
  const { no, firstDay, isRunning } = contestAt(clock(), data);
  if (!isRunning) return null;
  const { title, bannerUrl, days, reward } = data.events.guild;
  return {
    ...{ e_no: no, title, reward, banner_url: address + bannerUrl },
    ...{ begin_date: dateText(firstDay), end_date: dateText(firstDay + (days - 1) * DAY_MS) },
  };
}

export const pointsOf = ({ guild }, { clock, data }) =>
  guild?.contest === contestAt(clock(), data).no ? guild.g_rankPoint : 0;

export function addPoints(character, points, { clock, data }) {
  const { no, isRunning } = contestAt(clock(), data);
  if (!character.guild || !isRunning) return;
  Object.assign(character.guild, { g_rankPoint: pointsOf(character, { clock, data }) + points, contest: no });
}

const pointsOfGuild = (guild, no, store) =>
  membersOf(guild, store).reduce(
    (sum, { character: { guild: one } }) => sum + (one.contest === no ? one.g_rankPoint : 0),
    0,
  );

/** All guilds from the first place on: by the contest's points while one runs, else by what they have achieved. */
export function rankGuilds({ clock, data, store }) {
  const { no, isRunning } = contestAt(clock(), data);
  const ranked = guildsIn(store).map((guild) => ({ guild, points: isRunning ? pointsOfGuild(guild, no, store) : 0 }));
  return ranked.sort((a, b) => b.points - a.points || b.guild.exp - a.guild.exp);
}

/** Once a contest is over, the members of the best guilds find its rewards in their mail. */
export function endContest(game) {
  const { store } = game;
  const { no, isRunning } = contestAt(game.clock(), game.data);
  const running = isRunning ? no : null;
  const before = store.data.contest ?? null;
  if (before === running) return;
  store.data.contest = running;
  store.save();
  if (before) rewardGuilds(before, game);
}

function rewardGuilds(no, game) {
  const { clock, data, store } = game;
  const ranked = guildsIn(store)
    .map((guild) => ({ guild, points: pointsOfGuild(guild, no, store) }))
    .filter(({ points }) => points > 0)
    .sort((a, b) => b.points - a.points);
  ranked.forEach(({ guild }, i) => {
    const rewards = rewardsOf(i + 1, data);
    if (rewards.length > 0) announce(guild, 'contest', i + 1, game);
    for (const { account, character } of membersOf(guild, store))
      if (!character.isInvented) for (const { itemNo, count } of rewards) deliver(game, account, { itemNo, count });
  });
}

/** A medal, or the first bracket that reaches down to the place. */
function rewardsOf(place, { events, rankRewards }) {
  const { reward } = events.guild;
  const bracket = Object.keys(reward).find((key) => Number(key) >= place);
  const numbers = reward[MEDALS[place - 1] ?? bracket] ?? [];
  return numbers.map((no) => rankRewards.find(({ reward_no }) => reward_no === no));
}

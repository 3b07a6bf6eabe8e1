import { eventAt, eventInfo } from '../honor/events.js';
import { atEndOf, awardPrizes, prizesFor } from '../honor/prizes.js';
import { announce } from './people.js';
import { guildsIn, membersOf } from './records.js';

const contestAt = (ms, { events }) => eventAt(ms, events.guild);

/** "eventInfo" of the rankings; null while no contest runs. */
export const contestInfo = (game) => eventInfo(game.data.events.guild, game);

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
  const { no, isRunning } = contestAt(game.clock(), game.data);
  atEndOf('contest', isRunning ? no : null, game, (past) => rewardGuilds(past, game));
}

function rewardGuilds(no, game) {
  const { data, store } = game;
  const { reward } = data.events.guild;
  const ranked = guildsIn(store)
    .map((guild) => ({ guild, people: membersOf(guild, store), points: pointsOfGuild(guild, no, store) }))
    .filter(({ points }) => points > 0)
    .sort((a, b) => b.points - a.points);
  ranked.forEach(({ guild }, i) => {
    if (prizesFor(i + 1, reward, data).length > 0) announce(guild, 'contest', i + 1, game);
  });
  awardPrizes(ranked, reward, game);
}

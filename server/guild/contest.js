import { DAY_MS } from '../calendar.js';
import { eventAt, eventInfo, spanOf } from '../honor/events.js';
import { inventedPoints } from '../honor/invented.js';
import { atEndOf, awardPrizes, prizesFor } from '../honor/prizes.js';
import { announce } from './people.js';
import { guildsIn, membersOf } from './records.js';

/** The keenest of the invented members win so many battles. They begin a day early: no single battle wins a contest. */
const MOST_VICTORIES = 7;
const HEAD_START = DAY_MS;

/** What a victory counts, the more the harder the dungeon. */
const pointsFor = (level) => 10 + level;

const contestAt = (ms, { events }) => eventAt(ms, events.guild);

/** "eventInfo" of the rankings; null while no contest runs. */
export const contestInfo = (game) => eventInfo(game.data.events.guild, game);

/** A member's points in the contest of that number. */
function pointsIn(no, character, { clock, data }) {
  const { guild, isInvented, level } = character;
  if (!isInvented) return guild?.contest === no ? guild.g_rankPoint : 0;
  const { start, end } = spanOf(no, data.events.guild);
  const span = { start: start - HEAD_START, end, most: MOST_VICTORIES, worth: pointsFor(level) };
  return inventedPoints(character, span, clock());
}

/** In the contest that runs, or else in the last one. */
export const pointsOf = (character, game) => pointsIn(contestAt(game.clock(), game.data).no, character, game);

export function countVictory(character, { d_reqLv: level }, game) {
  const { no, isRunning } = contestAt(game.clock(), game.data);
  if (!character.guild || !isRunning) return;
  Object.assign(character.guild, { g_rankPoint: pointsIn(no, character, game) + pointsFor(level), contest: no });
}

const pointsOfGuild = (guild, no, game) =>
  membersOf(guild, game.store).reduce((sum, { character }) => sum + pointsIn(no, character, game), 0);

/** All guilds from the first place on: by the contest's points while one runs, else by what they have achieved. */
export function rankGuilds(game) {
  const { no, isRunning } = contestAt(game.clock(), game.data);
  const pointsFrom = (guild) => (isRunning ? pointsOfGuild(guild, no, game) : 0);
  const ranked = guildsIn(game.store).map((guild) => ({ guild, points: pointsFrom(guild) }));
  return ranked.sort((a, b) => b.points - a.points || b.guild.exp - a.guild.exp);
}

/** Once a contest is over, those who have fought for the best guilds find its rewards in their mail. */
export function endContest(game) {
  const { no, isRunning } = contestAt(game.clock(), game.data);
  atEndOf('contest', isRunning ? no : null, game, (past) => rewardGuilds(past, game));
}

function rewardGuilds(no, game) {
  const { data, store } = game;
  const { reward } = data.events.guild;
  const fightersOf = (guild) => membersOf(guild, store).filter(({ character }) => pointsIn(no, character, game) > 0);
  const ranked = guildsIn(store)
    .map((guild) => ({ guild, people: fightersOf(guild), points: pointsOfGuild(guild, no, game) }))
    .filter(({ points }) => points > 0)
    .sort((a, b) => b.points - a.points);
  ranked.forEach(({ guild }, i) => {
    if (prizesFor(i + 1, reward, data).length > 0) announce(guild, 'contest', i + 1, game);
  });
  awardPrizes('guild', ranked, game);
}

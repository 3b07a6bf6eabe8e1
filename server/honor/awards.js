import { weekNumber } from '../calendar.js';
import { endContest } from '../guild/contest.js';
import { rankClears } from './clears.js';
import { rankHonor } from './honor.js';
import { currentHunt, rankHunters } from './hunt.js';
import { atEndOf, awardPrizes } from './prizes.js';

/** Once a week or an event is over, its best find their prizes in the mail. Called every second. */
export function awardRankings(game) {
  const { challenge, honor, hunt } = game.data.events;
  atEndOf('rankedWeek', weekNumber(game.clock()), game, (week) => {
    awardPrizes(rankClears(week, game), challenge.reward, game);
    awardPrizes(rankHonor(week, game), honor.reward, game);
  });
  endContest(game);
  atEndOf('hunt', currentHunt(game), game, (no) => awardPrizes(rankHunters(no, game), hunt.reward, game));
}

import { weekNumber } from '../calendar.js';
import { endContest } from '../guild/contest.js';
import { rankClears } from './clears.js';
import { rankHonor } from './honor.js';
import { currentHunt, rankHunters } from './hunt.js';
import { atEndOf, awardPrizes } from './prizes.js';

/** Once a week or an event is over, its best find their prizes in the mail. Called every second. */
export function awardRankings(game) {
  atEndOf('rankedWeek', weekNumber(game.clock()), game, (week) => {
    awardPrizes('challenge', rankClears(week, game), game);
    awardPrizes('honor', rankHonor(week, game), game);
  });
  endContest(game);
  atEndOf('hunt', currentHunt(game), game, (no) => awardPrizes('hunt', rankHunters(no, game), game));
}

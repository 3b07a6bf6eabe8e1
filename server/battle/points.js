import { characterForClient } from '../characterInfo/characters.js';
import { earnHonor } from '../honor/honor.js';

const HONOR = 30;
const LUCK = 10;
const SURVIVAL = 10;
const ALL_SURVIVED = 15;
/** Every minute below this one is worth a few points. */
const SLOW_MINUTES = 10;
const POINTS_A_MINUTE = 2;

const WIN = 20;
const STREAK_BONUS = 2;
const MAX_STREAK_BONUS = 10;
const LOSS = 12;

/** Honor for an altar's battle; a lost one brings none. The screen adds up what the character has from now on. */
export function giveHonor(battle, { character, deaths }) {
  if (battle.outcome !== 'CLEAR') return {};
  const points = {
    honorPoint: HONOR,
    luckyPoint: 1 + Math.floor(battle.random() * LUCK),
    clearTimePoint: Math.max(0, SLOW_MINUTES - Math.ceil(battle.clearTime / 60000)) * POINTS_A_MINUTE,
    survivalPoint: deaths === 0 ? SURVIVAL : 0,
    survivalAllPoint: battle.members.every((member) => member.deaths === 0) ? ALL_SURVIVED : 0,
  };
  const sum = Object.values(points).reduce((a, b) => a + b, 0);
  earnHonor(character, sum, battle.clock());
  return points;
}

/** Moves everybody who fought for themselves on the arena's ladder, and keeps who was there and how it went. */
export function climbLadder(battle) {
  const hasWon = battle.outcome === 'CLEAR';
  const row = ({ account, character, unit, isAi }, isWinner) => ({
    ...{ account, character, isWin: isWinner ? 1 : 0, isAI: isAi ? 1 : 0 },
    ...{ dmg: unit.damage, owner: unit === battle.owner.unit ? 1 : 0 },
    ...(!isAi && moveOnLadder(character, isWinner)),
  });
  return [
    ...battle.members.map((member) => row(member, hasWon && !member.isEscaped)),
    ...battle.opponents.map((opponent) => row(opponent, !hasWon)),
  ];
}

/** A row of the ladder in a client's language. */
export const ladderRecord = ({ account, character, ...result }, data) => ({
  ...characterForClient(character, account, data),
  ...result,
});

function moveOnLadder(character, hasWon) {
  const { point = 0, wins = 0, played = 0, won = 0 } = character.arena ?? {};
  const change = hasWon ? WIN + Math.min(wins * STREAK_BONUS, MAX_STREAK_BONUS) : Math.max(-LOSS, 0 - point);
  const streak = hasWon ? wins + 1 : 0;
  character.arena = { point: point + change, wins: streak, played: played + 1, won: won + (hasWon ? 1 : 0) };
  return { c_arenaPoint: point, addArenaPoint: change, wins: streak };
}

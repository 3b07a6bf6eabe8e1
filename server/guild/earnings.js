import { countVictory } from './contest.js';
import { findGuild, guildBonus, levelOf, note } from './records.js';

/**
 * What a victory brings a member of a guild: its skills raise exp and gold, and of the gold a part goes to the guild,
 * which grows by it. A victory counts for the contest as well.
 */
export function earnTogether(character, { exp, gold }, { clock, data, dungeon }) {
  const guild = findGuild(character.guild?.g_no, data.store);
  if (!guild) return { exp, gold };
  const raise = (value, kind) => Math.round(value * (1 + guildBonus(character, kind, data) / 100));
  const earned = raise(gold, 'gold');
  const taxRate = Math.max(character.guild.g_taxRate, guild.minTaxRate);
  const guildExp = Math.floor((earned * taxRate) / 100);

  const level = levelOf(guild, data);
  guild.exp += guildExp;
  if (levelOf(guild, data) > level) note(guild, 'level', levelOf(guild, data), clock());
  countVictory(character, dungeon, { clock, data });
  return { exp: raise(exp, 'exp'), gold: earned - guildExp, guildExp, taxRate };
}

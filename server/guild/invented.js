import { HOUR_MS } from '../calendar.js';
import { newCharacter } from '../characterInfo/characters.js';
import { wornSlot } from '../goods/equipment.js';
import { colorOf } from './emblems.js';
import { enroll, guildsIn, newGuild, note, RANK, timeAgo } from './records.js';

/**
 * Guilds that stand from the start, so that a lone player finds company. Their members are characters of accounts that
 * nobody can log in to. What they do is in life.js.
 */
export function foundGuilds(store, data) {
  // Below the numbers that the store gives out.
  let lastNo = 0;
  const nextNo = () => ++lastNo;
  const invent = ([name, job, level]) => {
    const character = inventCharacter({ no: nextNo(), name, job, level }, nextNo, data);
    store.data.accounts.push({ no: nextNo(), id: `-${name}`, gold: 0, diamond: 0, slots: 1, characters: [character] });
    return character;
  };
  for (const { members, emblem, founded, ...fields } of data.inventedGuilds.guilds) {
    const guild = newGuild({ no: nextNo(), ...fields, founded: Date.parse(founded), isInvented: true });
    const { colors, ...parts } = emblem;
    const [pattern, frame, sigil] = colors;
    guild.emblem = {
      ...parts,
      pColor: colorOf('PATTERN_COLOR', pattern, data),
      fColor: colorOf('FRAME_COLOR', frame, data),
      sColor: colorOf('SIGIL_COLOR', sigil, data),
    };
    const ranks = [RANK.master, RANK.officer];
    members.forEach((member, i) => enroll(invent(member), guild, ranks[i] ?? RANK.member, guild.founded));
    note(guild, 'founded', members[0][0], guild.founded);
    guildsIn(store).push(guild);
  }
  data.inventedGuilds.wanderers.forEach(invent);
}

/** With the best plain gear for its level, and its first skills learned. */
function inventCharacter({ level, ...fields }, nextNo, data) {
  const best = new Map();
  for (const item of data.items) {
    const fits = item.i_type === 'EQUIP' && [0, fields.job].includes(item.i_useJob) && item.i_reqLevel <= level;
    if (fits && item.i_grade <= 3 && !(best.get(item.i_part)?.i_reqLevel >= item.i_reqLevel))
      best.set(item.i_part, item);
  }
  const items = [...best.values()].map((item) => ({ rNo: nextNo(), no: item.i_no, count: 1, slotNo: wornSlot(item) }));
  const skills = data.skills.filter(({ skill_useJob }) => skill_useJob === fields.job);
  const learned = Object.fromEntries(
    skills.map(({ skill_no, skill_maxLevel }, i) => [
      skill_no,
      Math.min(skill_maxLevel, Math.max(0, Math.ceil(level / 6) - i)),
    ]),
  );
  const character = newCharacter({ ...fields, slotNo: 1, skills: learned, items, isNew: false });
  const exp = data.characterExpList[level - 1];
  return { ...character, level, exp, skillPoint: 0, isInvented: true };
}

const isAround = ({ no }, hour) => (no * 7919 + hour * 104729) % 10 < 4;

/** They come and go by the hour, and most of them are in the village. */
export function inventedPresence(character, { clock, language }) {
  const hour = Math.floor(clock() / HOUR_MS);
  let last = hour;
  while (!isAround(character, last)) last--;
  const isOnline = last === hour;
  const seenAt = isOnline ? clock() : (last + 1) * HOUR_MS - ((character.no * 37) % 60) * 60 * 1000;
  const channelNo = isOnline && (character.no + hour) % 3 === 0 ? 1 + (character.no % 2) : 0;
  return { channelNo, isOnline: isOnline ? 1 : 0, access_time: timeAgo(seenAt, clock(), language) };
}

import { characterForClient } from '../characterInfo/characters.js';
import { tell } from '../notify.js';
import { inventedPresence } from './invented.js';
import { eventText, membersOf, note, timeAgo } from './records.js';

/** In the village; the channels of the dungeon lobby count from 1. */
const VILLAGE = 0;

export const playerOf = (character, { players }) => [...players].find((player) => player.playing === character);

/** Where a character is, and for those who are away when they were last here. */
export function presence(character, game) {
  if (character.isInvented) return inventedPresence(character, game);
  const player = playerOf(character, game);
  const now = game.clock();
  return {
    // After a loss of the connection the room still knows.
    channelNo: player?.channelNo ?? game.rooms.find(player?.account)?.room.channelNo ?? VILLAGE,
    isOnline: player ? 1 : 0,
    access_time: timeAgo(player ? now : (character.seenAt ?? now), now, game.language),
  };
}

/** A character in a list of people: who it is, and where; a room of 0 is none. */
export function personRecord({ account, character }, game) {
  const { isOnline, ...rest } = presence(character, game);
  const member = game.rooms.find(account);
  const roomNo = member?.character === character ? member.room.no : 0;
  return { ...characterForClient(character, account, game.data), ...rest, is_online: isOnline, roomNo };
}

export const guildPeople = (guildNo, game) =>
  guildNo ? membersOf({ no: guildNo }, game.store).map((member) => personRecord(member, game)) : [];

/** Who plays whom: `character` is null when the player stops. The guild sees it on its village maps. */
export function setPlaying(player, character, game) {
  const before = player.playing;
  player.playing = character;
  if (before && before !== character) before.seenAt = game.clock();
  for (const changed of new Set([before, character])) if (changed?.guild) tellGuild(changed, game);
}

/** Where the player stands: in a channel of the lobby, or in the village without one. */
export function setChannel(player, channelNo, game) {
  player.channelNo = channelNo;
  if (player.playing?.guild) tellGuild(player.playing, game);
}

/** The others of a character's guild hear what has become of it: "update", "add" or "remove". */
export function tellGuild(character, game, type = 'update') {
  const push = {
    ...{ mKey: 'guild', sKey: 'updateGuildPeople', result: 1, type },
    ...{ cNo: character.no, j_no: character.job, cJobSkin: character.skin ?? character.job },
  };
  for (const player of game.players) {
    if (player.playing?.guild?.g_no !== character.guild.g_no || player.playing === character) continue;
    tell(player, { ...push, cName: player.data.nameOf(character), ...presence(character, player.game) }, game);
  }
}

/** What happens to a guild stands in its history, and its chat says it at once. */
export function announce(guild, what, about, game) {
  note(guild, what, about, game.clock());
  sayInGuild(guild.no, game, ({ data }) => {
    return { cNo: 0, cName: data.nameOf(guild), msgType: 'GUILD_SYSTEM', msg: eventText(what, about, data) };
  });
}

/** Shows a line in a guild's chat; `line` makes it for a player. */
export function sayInGuild(guildNo, game, line) {
  for (const player of game.players)
    if (player.playing?.guild?.g_no === guildNo)
      tell(player, { mKey: 'common', sKey: 'chatMsg', result: 1, ...line(player) }, game);
}

/** Shows a message to whoever plays that character; `message` makes it for the player. */
export function tellCharacter(character, game, message) {
  const player = playerOf(character, game);
  if (player) tell(player, { mKey: 'notification', result: 1, ...message(player) }, game);
}

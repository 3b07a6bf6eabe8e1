import { characterForClient } from './characters.js';

/** In the village; the channels of the dungeon lobby count from 1. */
const VILLAGE = 0;

const playerOf = (character, { players }) => [...players].find((player) => player.playing === character);

function presence(character, game) {
  const player = playerOf(character, game);
  return { channelNo: player?.channelNo ?? VILLAGE, isOnline: player ? 1 : 0 };
}

export function guildPeople(guildNo, game) {
  const { accounts, data } = game;
  return accounts.all.flatMap((account) =>
    account.characters
      .filter((character) => guildNo && character.guild?.g_no === guildNo)
      .map((character) => {
        const { isOnline, channelNo } = presence(character, game);
        return { ...characterForClient(character, account, data), channelNo, is_online: isOnline };
      }),
  );
}

/** Who plays whom: `character` is null when the player stops. The guild sees it on its village maps. */
export function setPlaying(player, character, game) {
  const before = player.playing;
  player.playing = character;
  for (const changed of new Set([before, character])) if (changed?.guild) tellGuild(changed, game);
}

function tellGuild(character, game) {
  const push = { mKey: 'guild', sKey: 'updateGuildPeople', result: 1, type: 'update', cNo: character.no };
  for (const player of game.players) {
    if (player.playing?.guild?.g_no !== character.guild.g_no || player.playing === character) continue;
    player.send({ ...push, ...presence(character, game) });
  }
}

import { accept, findApplicant, requestToJoin } from './membership.js';
import { presence, sayInGuild, tellGuild } from './people.js';
import { guildsIn, maxPeople, membersOf, openRequests } from './records.js';

/** How long invented characters take for an answer. */
const ANSWER_MS = 5000;

/** What happens in guilds by itself; called every second. */
export class GuildLife {
  #wasOnline = new Map();

  constructor(game) {
    this.game = game;
  }

  check() {
    for (const guild of [...guildsIn(this.game.store)]) {
      if (guild.isInvented) this.#answerRequests(guild);
      else if (guild.recruits) this.#bringWanderers(guild);
    }
    this.#comeAndGo();
  }

  #answerRequests(guild) {
    const { clock, data, store } = this.game;
    for (const { cNo, at } of openRequests(guild)) {
      const [{ character: master }, ...others] = membersOf(guild, store);
      if (clock() - at < ANSWER_MS || !master.isInvented || others.length + 1 >= maxPeople(guild, data)) continue;
      accept(guild, findApplicant(guild, cNo, this.game), this.game);
      this.#greet(master);
    }
  }

  #greet(master) {
    const { g_no: gNo, g_emblem: gEmblem } = master.guild;
    const line = { cNo: master.no, msgType: 'GUILD_CHAT', gNo, gEmblem };
    sayInGuild(gNo, this.game, ({ data }) => {
      return { ...line, cName: data.nameOf(master), msg: data.inventedGuilds.greeting };
    });
  }

  /** Each notice of a guild that looks for members brings somebody who has none. */
  #bringWanderers(guild) {
    const { clock, store } = this.game;
    const { recruits } = guild;
    if (recruits.awaited === 0 || clock() - recruits.at < ANSWER_MS) return;
    recruits.awaited--;
    const isAsking = (no) => guildsIn(store).some(({ requests }) => requests.some(({ cNo }) => cNo === no));
    const wanderers = store.data.accounts
      .flatMap(({ characters }) => characters)
      .filter((character) => character.isInvented && !character.guild && !isAsking(character.no));
    const wanderer = wanderers.find((character) => presence(character, this.game).isOnline) ?? wanderers[0];
    if (wanderer) requestToJoin(wanderer, guild, this.game);
  }

  /** Players see when invented members of their guild arrive and leave. */
  #comeAndGo() {
    const guilds = new Set([...this.game.players].map(({ playing }) => playing?.guild?.g_no).filter(Boolean));
    for (const no of guilds) {
      for (const { character } of membersOf({ no }, this.game.store)) {
        if (!character.isInvented) continue;
        const { isOnline } = presence(character, this.game);
        if ((this.#wasOnline.get(character.no) ?? isOnline) !== isOnline) tellGuild(character, this.game);
        this.#wasOnline.set(character.no, isOnline);
      }
    }
  }
}

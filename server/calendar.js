import { notify } from './notify.js';
import { textFor } from './refusal.js';

const DAY_MS = 24 * 60 * 60 * 1000;
const HOT_HOURS = [12, 13, 20, 21];

/** Days since 1970 on the server's own calendar, which players see on the village's clock. */
export function dayNumber(ms) {
  return Math.floor((ms - new Date(ms).getTimezoneOffset() * 60000) / DAY_MS);
}

/** The hot time that runs, with its "type" of bonus, or null. */
export function hotTimeAt(ms, { lists }) {
  const now = new Date(ms);
  return HOT_HOURS.includes(now.getHours()) ? lists.hotTime[now.getDay()] : null;
}

/** Tells all players when a hot time begins and when another dungeon becomes the challenge of the day. */
export class Calendar {
  constructor(game) {
    this.game = game;
    this.seen = this.#read();
  }

  #read() {
    const now = this.game.clock();
    return { isHot: hotTimeAt(now, this.game.data) !== null, day: dayNumber(now) };
  }

  check() {
    const before = this.seen;
    this.seen = this.#read();
    if (this.seen.isHot && !before.isHot) this.#announceHotTime();
    if (this.seen.day !== before.day) this.#announceChallenge();
  }

  #announceHotTime() {
    notify(this.game, null, ({ data, language }) => {
      const { title } = hotTimeAt(this.game.clock(), data);
      return { sKey: 'hotTime', msg: `${textFor('hotTime', language)} ${title}` };
    });
  }

  #announceChallenge() {
    notify(this.game, null, ({ data, language }) => {
      const gameConfig = { todayChallenge: data.todayChallenge(this.game.clock()) };
      return { sKey: 'changeTodayChallenge', gameConfig, msg: textFor('newChallenge', language) };
    });
  }
}

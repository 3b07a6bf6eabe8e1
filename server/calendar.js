import { notify } from './notify.js';
import { addTexts, textFor } from './refusal.js';

addTexts({
  hotTime: { kr: '핫타임이 시작되었어요!', en: 'Hot time has begun!' },
  newChallenge: { kr: '이번 주 도전 던전이 열렸어요.', en: "This week's challenge dungeon is open." },
});

export const DAY_MS = 24 * 60 * 60 * 1000;
export const HOUR_MS = 60 * 60 * 1000;
const HOT_HOURS = [12, 13, 20, 21];

/** Days since 1970 on the server's own calendar, which players see on the village's clock. */
export function dayNumber(ms) {
  return Math.floor((ms - new Date(ms).getTimezoneOffset() * 60000) / DAY_MS);
}

const UNITS = [
  { ms: DAY_MS, kr: '일', en: ['day', 'days'] },
  { ms: HOUR_MS, kr: '시간', en: ['hour', 'hours'] },
  { ms: 60 * 1000, kr: '분', en: ['min', 'min'] },
];

/** How long something still lasts, in its largest unit. */
export function timeLeft(ms, language) {
  const unit = UNITS.find((one) => ms >= one.ms) ?? UNITS.at(-1);
  const count = Math.max(1, Math.floor(ms / unit.ms));
  return language === 'kr' ? `${count}${unit.kr}` : `${count} ${unit.en[count === 1 ? 0 : 1]}`;
}

export const twoDigits = (number) => String(number).padStart(2, '0');

/** The day as players read it: "2026-12-25". */
export function dateText(ms) {
  const date = new Date(ms);
  return [date.getFullYear(), twoDigits(date.getMonth() + 1), twoDigits(date.getDate())].join('-');
}

/** A moment as clients read it, by the village's clock and without a zone: "Thu Dec 24 2026 18:00:00". */
export const clockText = (ms) => new Date(ms).toString().slice(0, 24);

/** The month as players read it: "2026-12". */
export const monthText = (ms) => dateText(ms).slice(0, 7);

/** Weeks begin on Monday. */
export const weekNumber = (ms) => Math.floor((dayNumber(ms) + 3) / 7);

/** The first moment of a week. */
export function weekStart(week) {
  const monday = new Date((week * 7 - 3) * DAY_MS);
  return new Date(monday.getUTCFullYear(), monday.getUTCMonth(), monday.getUTCDate()).getTime();
}

/** The hot time that runs, with its "type" of bonus, or null. */
export function hotTimeAt(ms, { lists }) {
  const now = new Date(ms);
  return HOT_HOURS.includes(now.getHours()) ? lists.hotTime[now.getDay()] : null;
}

/** Tells all players when a hot time begins and when a new day does, which may bring another challenge. */
export class Calendar {
  constructor(game) {
    this.game = game;
    this.seen = this.#read();
  }

  #read() {
    const now = this.game.clock();
    return { isHot: hotTimeAt(now, this.game.data) !== null, day: dayNumber(now), week: weekNumber(now) };
  }

  check() {
    const before = this.seen;
    this.seen = this.#read();
    if (this.seen.isHot && !before.isHot) this.#announceHotTime();
    if (this.seen.day !== before.day) this.#announceDay(this.seen.week !== before.week);
  }

  #announceHotTime() {
    notify(this.game, null, ({ data, language }) => {
      const { title } = hotTimeAt(this.game.clock(), data);
      return { sKey: 'hotTime', msg: `${textFor('hotTime', language)} ${title}` };
    });
  }

  /** Clients ask anew for what the day brings; they show a line only when there is one. */
  #announceDay(isMonday) {
    notify(this.game, null, ({ data, language }) => {
      const gameConfig = { todayChallenge: data.todayChallenge(this.game.clock()) };
      return { sKey: 'changeTodayChallenge', gameConfig, msg: isMonday ? textFor('newChallenge', language) : '' };
    });
  }
}

import { DAY_MS, dateText, dayNumber } from '../calendar.js';

/** An event of some days a week, as it runs or ran last: its number is that of its first day. */
export function eventAt(ms, { firstWeekday, days }) {
  const sinceFirst = (new Date(ms).getDay() - firstWeekday + 7) % 7;
  return { no: dayNumber(ms) - sinceFirst, firstDay: ms - sinceFirst * DAY_MS, isRunning: sinceFirst < days };
}

/** From an event's first moment to its last, by the event's number. */
export function spanOf(no, { days }) {
  const first = new Date(no * DAY_MS);
  const start = new Date(first.getUTCFullYear(), first.getUTCMonth(), first.getUTCDate()).getTime();
  return { start, end: start + days * DAY_MS };
}

/** "eventInfo" of the rankings; null while the event doesn't run. */
export function eventInfo(event, { address, clock }) {
  const { no, firstDay, isRunning } = eventAt(clock(), event);
  if (!isRunning) return null;
  const { title, bannerUrl, days, reward } = event;
  return {
    ...{ e_no: no, title, reward, banner_url: address + bannerUrl },
    ...{ begin_date: dateText(firstDay), end_date: dateText(firstDay + (days - 1) * DAY_MS) },
  };
}

import { DAY_MS, dateText, dayNumber } from '../calendar.js';

/** An event of some days a week, as it runs or ran last: its number is that of its first day. */
export function eventAt(ms, { firstWeekday, days }) {
  const sinceFirst = (new Date(ms).getDay() - firstWeekday + 7) % 7;
  return { no: dayNumber(ms) - sinceFirst, firstDay: ms - sinceFirst * DAY_MS, isRunning: sinceFirst < days };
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

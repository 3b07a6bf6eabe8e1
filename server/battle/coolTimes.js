/** Counting starts on the client, so a skill or an item may seem ready here a moment later. */
const SLACK_MS = 500;

/** What a character's skill or quick slot is called among the cool times, here and on the client. */
export const keyOfSkill = (skillNo) => `SKILL${skillNo}`;
export const keyOfSlot = (slotNo) => `${slotNo}`;

export const isCool = ({ now }, unit, key) => (unit.coolTimes.get(key)?.endsAt ?? 0) <= now + SLACK_MS;

export function coolDown({ now }, unit, key, seconds) {
  unit.coolTimes.set(key, { startedAt: now, time: seconds, endsAt: now + seconds * 1000 });
}

export const coolTimeRecords = ({ now }, unit) =>
  [...unit.coolTimes]
    .filter(([, { endsAt }]) => endsAt > now)
    .map(([coolTimeKey, { startedAt, time }]) => ({ coolTimeKey, useTime: startedAt, coolTime: time }));

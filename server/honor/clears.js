import { DAY_MS, dateText, twoDigits, weekNumber, weekStart } from '../calendar.js';
import { wornBadgeRecord } from '../characterInfo/badges.js';
import { characterForClient } from '../characterInfo/characters.js';
import { isWorn } from '../goods/equipment.js';
import { wornRecords } from '../goods/items.js';
import { diceFor, inventedPeople } from './invented.js';

/** This week and those that players can still look back at. */
export const SHOWN_WEEKS = 8;
const PARTY = 5;
const INVENTED_FIGHTERS = 24;

/**
 * The clears of each week's challenge: `{no, week, dungeonNo, ms, at, members}`, a team's fastest only. A member is
 * `{accountNo, no, isOwner}` and `then`, the character as it fought: its gear has numbers of its own, since the pieces
 * that it still wears may have changed.
 */
const clearsIn = (store) => (store.data.clears ??= []);

const teamOf = ({ members }) =>
  members
    .map(({ no }) => no)
    .sort((a, b) => a - b)
    .join();

export function recordClear(battle, result, { clock, store }) {
  const { clearNo: no, clearTime: ms, outcome, entries } = result;
  if (!battle.kind.isChallenge || outcome !== 'CLEAR') return;
  const week = weekNumber(clock());
  const members = entries.map(({ member: { account }, before, isOwner }) => {
    const { achievements, ...then } = before;
    const items = then.items.filter(isWorn).map((item) => ({ ...item, rNo: store.nextNo() }));
    return { accountNo: account.no, no: then.no, isOwner, then: { ...then, items } };
  });
  const clear = { no, week, dungeonNo: battle.dungeon.d_no, ms, at: clock(), members };
  const isSame = (other) => other.week === week && teamOf(other) === teamOf(clear);
  const known = clearsIn(store).find(isSame);
  if (known && known.ms <= ms) return;
  store.data.clears = clearsIn(store).filter((one) => one !== known && one.week > week - SHOWN_WEEKS);
  store.data.clears.push(clear);
}

/** Teams of invented characters, of which some fight each day of the week. */
function inventClears(week, game) {
  const { data, store } = game;
  const dungeon = data.challengeOf(week);
  const left = inventedPeople(game)
    .sort((a, b) => b.character.level - a.character.level)
    .slice(0, INVENTED_FIGHTERS)
    .sort((a, b) => diceFor(week, a.character.no) - diceFor(week, b.character.no));
  while (left.length > 0) {
    const no = store.nextNo();
    const team = left.splice(0, 1 + Math.floor(diceFor(week, left.length) * PARTY));
    const members = team.map(({ account, character }, i) => ({
      ...{ accountNo: account.no, no: character.no, isOwner: i === 0 },
    }));
    const seconds = 60 + 4 * dungeon.d_reqLv + 60 / team.length + 120 * diceFor(week, members[0].no, 1);
    const at = weekStart(week) + diceFor(week, members[0].no, 2) * 7 * DAY_MS;
    clearsIn(store).push({ no, week, dungeonNo: dungeon.d_no, ms: Math.round(seconds * 1000), at, members });
  }
  store.data.inventedWeeks = [...(store.data.inventedWeeks ?? []), week].slice(-SHOWN_WEEKS);
}

/** From the first place on; `people` are those of the team who still exist. */
export function rankClears(week, game) {
  const { clock, store } = game;
  if (!store.data.inventedWeeks?.includes(week)) inventClears(week, game);
  return clearsIn(store)
    .filter((clear) => clear.week === week && clear.at <= clock())
    .sort((a, b) => a.ms - b.ms)
    .map((clear) => ({ ...clear, people: clear.members.map((member) => findPerson(member, game)).filter(Boolean) }));
}

function findPerson({ accountNo, no }, { accounts }) {
  const account = accounts.all.find((one) => one.no === accountNo);
  const character = account?.characters.find((one) => one.no === no);
  return character && { account, character };
}

/** A member's character as it fought. Invented ones never change. */
function fighterThen(member, game) {
  return member.then ?? findPerson(member, game)?.character;
}

function fighterRecord(member, game) {
  const character = fighterThen(member, game);
  const record = characterForClient(character, { no: member.accountNo }, game.data);
  return { ...record, ...wornBadgeRecord(character, game.data) };
}

/** "01 : 23 . 4" */
const timeText = (ms) =>
  `${twoDigits(Math.floor(ms / 60000))} : ${twoDigits(Math.floor(ms / 1000) % 60)} . ${Math.floor(ms / 100) % 10}`;

export const clearRecord = ({ no, dungeonNo, ms, at, members }, game) => ({
  ...{ clear_no: no, d_no: dungeonNo, isChallenge: 1, clear_time: timeText(ms), reg_date: dateText(at) },
  characterList: members.map((member) => ({ ...fighterRecord(member, game), owner: member.isOwner ? 1 : 0 })),
});

/** All that was worn in the clears that players can still look at. */
export const gearInClears = ({ store }) =>
  clearsIn(store).flatMap(({ members }) => members.flatMap(({ then }) => then?.items ?? []));

/** A character with what it wore in a clear, or undefined when the records don't know of it. */
export function findFighter(clearNo, characterNo, game) {
  const clear = clearsIn(game.store).find(({ no }) => no === clearNo);
  const member = clear?.members.find(({ no }) => no === characterNo);
  return member && { ...fighterRecord(member, game), itemList: wornRecords(fighterThen(member, game), game.data) };
}

import { dayNumber, monthText } from '../calendar.js';
import { kindRecord } from '../goods/items.js';
import { putLetter } from '../post/mail.js';
import { addTexts, Refusal } from '../refusal.js';

addTexts({
  bingoDone: { kr: '오늘은 이미 참여했어요.', en: 'You have already played today.' },
});

const SIDE = 5;
const CELLS = Array.from({ length: SIDE * SIDE }, (_, i) => i + 1);
/** The rows from the top, the columns from the left, and the whole board. */
const LINES = [
  ...CELLS.slice(0, SIDE).map((_, row) => CELLS.filter((no) => Math.floor((no - 1) / SIDE) === row)),
  ...CELLS.slice(0, SIDE).map((_, column) => CELLS.filter((no) => (no - 1) % SIDE === column)),
  CELLS,
];
const DIAMONDS = (no) => (no % 3 === 0 ? 3 : 1);

const isComplete = ({ numbers }, line) => LINES[line].every((no) => numbers.includes(no));

/** The account's board of this month; each month begins a new one. What the last one still owes comes by mail. */
function boardOf(account, { clock, data, store }) {
  const month = monthText(clock());
  const last = account.bingo;
  if (last?.month === month) return last;
  if (last) sendRewards(account, last, completeLines(last), { data, store });
  account.bingo = { month, numbers: [], received: [], lastDay: null };
  return account.bingo;
}

const completeLines = (board) => [...LINES.keys()].filter((line) => isComplete(board, line));

/** Each once. */
function sendRewards(account, { received }, lines, { data, store }) {
  for (const line of new Set(lines)) {
    if (received.includes(line)) continue;
    received.push(line);
    putLetter(account, data.bingoRewards[line], store);
  }
}

const isOpen = ({ lastDay, numbers }, ms) => lastDay !== dayNumber(ms) && numbers.length < CELLS.length;

export function bingoInfo(account, game) {
  const { clock, data } = game;
  const now = new Date(clock());
  const board = boardOf(account, game);
  const lastDay = new Date(now.getFullYear(), now.getMonth() + 1, 0).getDate();
  return {
    isAvailable: isOpen(board, clock()) ? 1 : 0,
    bingoInfo: {
      remain_date: lastDay - now.getDate(),
      until: `${board.month}-${lastDay}`,
      check_numbers: board.numbers,
      check_reward: data.bingoRewards.map((one, line) => ({
        reward: kindRecord(data.item(one.itemNo), { i_cnt: one.count }),
        isClear: isComplete(board, line) ? 1 : 0,
        isReceive: board.received.includes(line) ? 1 : 0,
      })),
    },
  };
}

/** Marks one more number, once a day. */
export function drawNumber(account, game) {
  const { clock, random } = game;
  const board = boardOf(account, game);
  if (!isOpen(board, clock())) throw new Refusal('bingoDone');
  const left = CELLS.filter((no) => !board.numbers.includes(no));
  const selectNumber = left[Math.floor(random() * left.length)];
  board.numbers.push(selectNumber);
  board.lastDay = dayNumber(clock());
  account.diamond += DIAMONDS(selectNumber);
  return { selectNumber, rewardDiamond: DIAMONDS(selectNumber), diamond: account.diamond };
}

/** Sends the rewards of complete lines. The client counts these letters by itself. */
export function claimLines(account, lines, game) {
  const board = boardOf(account, game);
  const complete = completeLines(board);
  if (!Array.isArray(lines) || !lines.every((line) => complete.includes(line))) throw new Refusal('badRequest');
  sendRewards(account, board, lines, game);
}

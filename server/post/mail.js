import { DAY_MS, dateText, timeLeft } from '../calendar.js';
import { itemRecord } from '../goods/items.js';
import { notify } from '../notify.js';
import { addTexts, Refusal, textFor } from '../refusal.js';
import { BUILDING, effectOf } from '../village/structures.js';

addTexts({
  mailGone: { kr: '이미 사라진 우편이에요.', en: 'This mail no longer exists.' },
  mailReceived: { kr: '이미 받은 우편이에요.', en: 'You have already taken this.' },
  newMail: { kr: '우편이 도착했어요.', en: 'You have new mail.' },
});

/** What stands for money in a letter; the wallet gets it. */
export const GOLD_POUCH = 7;
const PAGE = 10;

/**
 * A letter is `{ itemNo, count }`, or `{ item }` with an item of its own kind, and what else its sender wants to know
 * again. `text` names what it says in LETTERS, `about` is the item that it speaks of, `from` the player who sent it,
 * `won` what a prize is for, `{ event, place }`.
 */
export function putLetter(account, letter, store) {
  (account.mail ??= []).push({ no: store.nextNo(), ...letter });
}

/** Tells the player as well, whose client counts the new letter by itself. */
export function deliver(game, account, letter) {
  putLetter(account, { at: game.clock(), ...letter }, game.store);
  notify(game, account, ({ language }) => ({ sKey: 'newPost', addPost: 1, msg: textFor('newMail', language) }));
}

export const unreadMail = (account) => (account.mail ?? []).filter((letter) => !letter.isRead).length;

// The mailbox.

const isWaiting = ({ isReceived }) => !isReceived;

/** The newest first. What nobody has taken yet stays, however old it is; letters of other requests have no time yet. */
function mailOf(account, { clock, data }) {
  const lifetime = effectOf(account, BUILDING.mailbox, data) * DAY_MS;
  for (const letter of account.mail ?? []) letter.at ??= clock();
  account.mail = (account.mail ?? []).filter((letter) => isWaiting(letter) || letter.at + lifetime > clock());
  return [...account.mail].sort((a, b) => b.at - a.at || b.no - a.no);
}

export function findLetter(account, rNo) {
  const letter = account.mail?.find(({ no }) => no === rNo);
  if (!letter) throw new Refusal('mailGone');
  return letter;
}

/** A further page is only what follows the page before. */
export const mailPage = (account, limit, game) => mailOf(account, game).slice(Math.max(0, limit - PAGE), limit);

/** Gives out what came with a letter, once. */
export function receive(goods, letter) {
  if (letter.isReceived) throw new Refusal('mailReceived');
  const record = contentRecord(letter, goods.data);
  if (letter.item) goods.put({ ...letter.item });
  else goods.add(letter.itemNo, letter.count);
  letter.isRead = letter.isReceived = true;
  // What a battle or an adventure brought is no longer offered on its result screen.
  delete letter.clearNo;
  return record;
}

export function deleteRead(account) {
  account.mail = (account.mail ?? []).filter((letter) => !letter.isRead || isWaiting(letter));
}

// What it says.

const OFFICE = { kr: '마을 사무소', en: 'Village Office' };
const AUCTION = { kr: '거래소', en: 'Auction House' };
const HALL = { kr: '명예의 전당', en: 'Hall of Honor' };

/**
 * Subject and text, of an item's name and count, the money that came for it, the player who sent it, and the event and
 * the place that a prize is for.
 */
const LETTERS = {
  reward: {
    from: OFFICE,
    kr: () => ['보상이 도착했어요', '모험을 응원해요! 아래에서 받아 가세요.'],
    en: () => ['A reward', 'Well done! Take it below.'],
  },
  prize: {
    from: HALL,
    kr: ({ event, place }) => [`${event} ${place}위`, `${event}에서 ${place}위를 했어요. 축하해요! 상을 받아 가세요.`],
    en: ({ event, place }) => [`${event}: place ${place}`, `Your prize for place ${place}. Congratulations!`],
  },
  hall: {
    from: HALL,
    kr: ({ money }) => ['순위 보상에 얹은 덤', `이번 순위를 축하하며 ${money}골드를 더 보내요.`],
    en: ({ money }) => ['A little on top', `To honor your place, here are ${money} more gold.`],
  },
  sold: {
    from: AUCTION,
    kr: ({ name, count, money }) => [
      '물건이 팔렸어요',
      `${name} ${count}개가 팔려 수수료를 뺀 ${money}골드를 보내요.`,
    ],
    en: ({ name, count, money }) => [
      'Item sold',
      `${name} x${count} found a buyer. Here are ${money} gold, less our commission.`,
    ],
  },
  expired: {
    from: AUCTION,
    kr: ({ name }) => ['판매 기간이 끝났어요', `${name}: 사려는 사람이 없어 돌려보내요.`],
    en: ({ name }) => ['Offer ended', `Nobody bought this: ${name}. We are sending it back.`],
  },
  withdrawn: {
    from: AUCTION,
    kr: ({ name }) => ['등록을 취소했어요', `${name}: 맡기신 물건을 돌려보내요.`],
    en: ({ name }) => ['Offer withdrawn', `Here is your item back: ${name}.`],
  },
  refused: {
    from: AUCTION,
    kr: ({ name }) => ['심사에서 거부됐어요', `${name}: 가격을 낮춰 다시 올려 주세요.`],
    en: ({ name }) => ['Not approved', `Please offer it at a lower price: ${name}.`],
  },
  gift: {
    kr: ({ name, from }) => ['선물이 도착했어요', `${from}님이 보냈어요: ${name}.`],
    en: ({ name, from }) => ['A gift for you', `${from} has sent you this: ${name}.`],
  },
};

const contentOf = ({ item, itemNo, count }) => item ?? { rNo: 0, no: itemNo, count, slotNo: 0 };
export const contentRecord = (letter, data) => itemRecord(contentOf(letter), 0, data);

const typeOf = ({ from, text }) =>
  from ? 'POST_ITEM' : LETTERS[text]?.from === AUCTION ? 'AUCTION_ITEM' : 'ITEM';

/** The subject ends at the last "#". */
export function letterRecord(letter, account, { data, clock, language }) {
  const text = LETTERS[letter.text ?? 'reward'];
  const content = contentOf(letter);
  const about = letter.about ?? content;
  const words = { name: data.item(about.no).i_name, count: about.count, money: content.count.toLocaleString('en') };
  const won = letter.won && { event: data.events[letter.won.event].title, place: letter.won.place };
  const [subject, body] = text[language]({ ...words, ...won, from: letter.from });
  const rest = letter.at + effectOf(account, BUILDING.mailbox, data) * DAY_MS - clock();
  return {
    ...{ r_no: letter.no, title: `${subject}#${body}`, sender: letter.from ?? text.from[language] },
    gift_item: { type: typeOf(letter), i_no: content.no, i_cnt: content.count },
    ...{ read_flag: letter.isRead ? 1 : 0, receive_flag: letter.isReceived ? 1 : 0, del_flag: 0 },
    ...{ reg_date: dateText(letter.at), remainTime: rest > 0 ? timeLeft(rest, language) : '' },
  };
}

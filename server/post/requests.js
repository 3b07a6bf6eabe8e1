import { everybody } from '../accounts.js';
import { checkTradable } from '../auction/offers.js';
import { addTexts, Refusal, textFor } from '../refusal.js';
import {
  contentRecord,
  deleteRead,
  deliver,
  findLetter,
  letterRecord,
  mailPage,
  receive,
  unreadMail,
} from './mail.js';

addTexts({
  notSentTo: { kr: '우편을 받을 수 없는 캐릭터예요.', en: 'This character cannot receive mail.' },
  mailSent: { kr: '우편을 보냈어요.', en: 'Your mail is on its way.' },
  received: { kr: '받았어요.', en: 'received.' },
});

/** In diamonds. */
const PRICE = 5;

export default {
  getPostList: ({ goods: { account } }, { limit }, game) => ({
    postList: mailPage(account, limit, game).map((letter) => letterRecord(letter, account, game)),
    newPostCount: unreadMail(account),
  }),

  readPost({ goods: { account } }, { rNo }, game) {
    const letter = findLetter(account, rNo);
    letter.isRead = true;
    return { postInfo: { ...letterRecord(letter, account, game), itemInfo: contentRecord(letter, game.data) } };
  },

  receivePost({ goods, language }, { rNo }) {
    const itemInfo = receive(goods, findLetter(goods.account, rNo));
    return { itemInfo, msg: textFor('received', language), ...goods.wallet };
  },

  /** Only what is read, and holds nothing any more. */
  deletePost({ goods }) {
    deleteRead(goods.account);
    return {};
  },

  getSendPostPrice: () => ({ sendPostPrice: PRICE }),

  getPostItemInfo({ goods, data }, { rNo }) {
    const item = goods.find(rNo);
    checkTradable(item, data);
    return { itemInfo: goods.record(item) };
  },

  searchCharacter(player, { targetName }, { data, store }) {
    const found = everybody(store).find(({ character }) => data.isCalled(character, String(targetName)));
    if (!found) throw new Refusal('noCharacter');
    const { name, level, job, skin, isInvented } = found.character;
    if (isInvented) throw new Refusal('notSentTo');
    return { cName: name, cLevel: level, c_jobSkin: skin ?? job, jNo: job, userNo: found.account.no };
  },

  sendPost({ goods, character, language }, { targetUserNo, rNo, count }, game) {
    const receiver = game.accounts.all.find(({ no }) => no === targetUserNo);
    if (!receiver || receiver.characters.some(({ isInvented }) => isInvented)) throw new Refusal('notSentTo');
    checkTradable(goods.find(rNo), game.data);
    goods.pay(PRICE, 'DIAMOND');
    const { slotNo, ...item } = goods.take(rNo, count);
    deliver(game, receiver, { text: 'gift', from: character.name, item });
    return { msg: textFor('mailSent', language), ...goods.wallet };
  },
};

import { Refusal } from '../refusal.js';

const PAGE = 10;
const MAX_LENGTH = 100;
/** By the "type" that the client sends: the most liked, the newest. */
const ORDERS = [(a, b) => b.likes.length - a.likes.length || b.no - a.no, (a, b) => b.no - a.no];

const talksOf = (store) => (store.data.itemTalks ??= []);

/** What players say about items; all copies of an item share one board. */
export default {
  /** The page that ends at the limit. */
  getItemTalkList(player, { iNo, type, limit }, { store }) {
    const talks = talksOf(store)
      .filter((talk) => talk.iNo === iNo)
      .sort(ORDERS.at(type) ?? ORDERS[0])
      .slice(Math.max(limit - PAGE, 0), limit);
    return {
      getItemTalkList: talks.map(({ no, name, text, likes }) => {
        return { t_no: no, c_name: name, talk: text, like_cnt: likes.length };
      }),
    };
  },

  writeItemTalk({ character }, { iNo, talk }, { data, store }) {
    const isKnown = data.items.some((item) => item.i_no === iNo);
    if (!isKnown || typeof talk !== 'string' || !talk.trim() || [...talk].length > MAX_LENGTH) {
      throw new Refusal('badRequest');
    }
    const writer = { cNo: character.no, name: character.name };
    talksOf(store).push({ no: store.nextNo(), iNo, ...writer, text: talk, likes: [] });
    return {};
  },

  /** Once an account. */
  likeItemTalk({ account }, { tNo }, { store }) {
    const talk = talksOf(store).find(({ no }) => no === tNo);
    if (!talk || talk.likes.includes(account.no)) throw new Refusal('badRequest');
    talk.likes.push(account.no);
    return {};
  },

  deleteItemTalk({ account }, { tNo }, { store }) {
    const talks = talksOf(store);
    const index = talks.findIndex(({ no, cNo }) => no === tNo && account.characters.some((one) => one.no === cNo));
    if (index < 0) throw new Refusal('badRequest');
    talks.splice(index, 1);
    return {};
  },
};

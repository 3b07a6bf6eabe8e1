import { characterForClient } from './characters.js';
import { personRecord } from './guildPeople.js';
import { Refusal } from './refusal.js';

/** For each step, this many friends must have reached the level. */
const FRIENDS_A_STEP = 3;
const REWARDS = [
  { level: 10, itemNo: 8 },
  { level: 20, itemNo: 9 },
  { level: 30, itemNo: 50 },
];

/** Who has answered is not asked again; 0 stands for nobody. */
export const isAskedForRecommender = (account) => account.recommender === undefined && account.characters.length === 0;

export function setRecommender(account, code, accounts) {
  if (account.recommender !== undefined) throw new Refusal('recommenderKnown');
  const friend = accounts.all.find((one) => one.code === String(code).toUpperCase());
  if (!friend || friend === account) throw new Refusal('unknownCode');
  account.recommender = friend.no;
}

/** Those who have entered the account's code, each with the character that has come furthest. */
export function recommendInfo(account, { accounts, data }) {
  const userList = accounts.all
    .filter((one) => one.recommender === account.no && one.characters.length > 0)
    .map((one) => {
      const best = one.characters.reduce((a, b) => (b.level > a.level ? b : a));
      const isRelation = account.favorites?.includes(best.no) ? 1 : 0;
      return { ...characterForClient(best, one, data), isRelation };
    });
  const rewardList = REWARDS.map(({ level, itemNo }) => ({
    ...data.items.find((item) => item.i_no === itemNo),
    i_cnt: 1,
    recommended_cnt: Math.min(userList.filter((user) => user.c_level >= level).length, FRIENDS_A_STEP),
    recommend_max: FRIENDS_A_STEP,
  }));
  return { rewardList, userList };
}

/** The lists of characters that an account keeps, by the number that asks for them. */
const LISTS = { 2: 'favorites', 4: 'blackList' };

/** Both lists as a room marks its members with them: numbers only. */
export const marksOf = ({ favorites = [], blackList = [] }) => ({
  favList: favorites.map((c_no) => ({ c_no })),
  blackList: blackList.map((black_cNo) => ({ black_cNo })),
});

export function peopleOf(account, type, game) {
  if (!Object.hasOwn(LISTS, type)) throw new Refusal('unknownRequest');
  const people = game.accounts.all.flatMap((owner) =>
    owner.characters.map((character) => ({ account: owner, character })),
  );
  return (account[LISTS[type]] ?? [])
    .map((no) => people.find(({ character }) => character.no === no))
    .filter(Boolean)
    .map((person) => personRecord(person, game));
}

export const hasBlocked = ({ account }, { character }) => account.blackList?.includes(character.no) ?? false;

export function addPerson(account, list, no, { accounts, data, store }) {
  if (!accounts.all.some(({ characters }) => characters.some((one) => one.no === no))) throw new Refusal('badRequest');
  const people = new Set(account[list]).add(no);
  if (people.size > data.gameConfig.favMaxCount) throw new Refusal('peopleFull');
  account[list] = [...people];
  store.save();
}

export function removePerson(account, list, no, { store }) {
  account[list] = account[list]?.filter((one) => one !== no);
  store.save();
}

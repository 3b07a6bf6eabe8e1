import { everybody } from '../accounts.js';
import { characterForClient } from '../characterInfo/characters.js';
import { kindRecord } from '../goods/items.js';
import { personRecord } from '../guild/people.js';
import { deliver } from '../post/mail.js';
import { addTexts, Refusal } from '../refusal.js';

addTexts({
  recommenderKnown: { kr: '추천 코드는 한 번만 입력할 수 있어요.', en: 'You can enter only one code.' },
  unknownCode: { kr: '존재하지 않는 추천 코드예요.', en: 'Nobody has this code.' },
  peopleFull: { kr: '목록이 가득 찼어요.', en: 'Your list is full.' },
});

/** For each step, this many friends must have reached the level. */
const FRIENDS_A_STEP = 3;
const DIAMONDS = 8;
const REWARDS = [
  { level: 10, itemNo: DIAMONDS, count: 10 },
  { level: 20, itemNo: DIAMONDS, count: 20 },
  { level: 30, itemNo: 50, count: 1 },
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
const friendsOf = (account, { accounts }) =>
  accounts.all
    .filter((one) => one.recommender === account.no && one.characters.length > 0)
    .map((one) => ({ account: one, character: one.characters.reduce((a, b) => (b.level > a.level ? b : a)) }));

const countGrown = (friends, level) =>
  Math.min(friends.filter(({ character }) => character.level >= level).length, FRIENDS_A_STEP);

export function recommendInfo(account, game) {
  const { data } = game;
  const friends = friendsOf(account, game);
  const userList = friends.map((friend) => ({
    ...characterForClient(friend.character, friend.account, data),
    isRelation: account.favorites?.includes(friend.character.no) ? 1 : 0,
  }));
  const rewardList = REWARDS.map(({ level, itemNo, count }) =>
    kindRecord(data.item(itemNo), {
      i_cnt: count,
      recommended_cnt: countGrown(friends, level),
      recommend_max: FRIENDS_A_STEP,
    }),
  );
  return { rewardList, userList };
}

/** Once friends have grown up far enough, whoever recommended the game to them finds the step's reward in the mail. */
export function rewardRecommender({ recommender }, game) {
  const account = recommender && game.accounts.all.find(({ no }) => no === recommender);
  if (!account) return;
  const friends = friendsOf(account, game);
  const received = (account.friendRewards ??= []);
  for (const { level, itemNo, count } of REWARDS) {
    if (received.includes(level) || countGrown(friends, level) < FRIENDS_A_STEP) continue;
    received.push(level);
    deliver(game, account, { itemNo, count });
  }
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
  const people = everybody(game.store);
  return (account[LISTS[type]] ?? [])
    .map((no) => people.find(({ character }) => character.no === no))
    .filter(Boolean)
    .map((person) => personRecord(person, game));
}

export const hasBlocked = ({ account }, { character }) => account.blackList?.includes(character.no) ?? false;

export function addPerson(account, list, no, { data, store }) {
  if (!everybody(store).some(({ character }) => character.no === no)) throw new Refusal('badRequest');
  const people = new Set(account[list]).add(no);
  if (people.size > data.gameConfig.favMaxCount) throw new Refusal('peopleFull');
  account[list] = [...people];
}

export function removePerson(account, list, no) {
  account[list] = (account[list] ?? []).filter((one) => one !== no);
}

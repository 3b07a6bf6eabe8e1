import { characterForClient } from './characters.js';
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

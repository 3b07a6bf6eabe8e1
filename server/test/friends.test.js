import assert from 'node:assert/strict';
import { test } from 'node:test';

import { recommendInfo, rewardRecommender } from '../common/friends.js';
import post from '../post/requests.js';
import { ask, createGame, createPlayer } from '../support/directPlayer.js';

test('whoever brought friends into the game is rewarded once for each step that they reach together', () => {
  const game = createGame();
  const hostPlayer = createPlayer(game, 'Host');
  const { account: host } = hostPlayer;
  const friends = ['One', 'Two', 'Three'].map((name) => createPlayer(game, name));
  const grow = (friend, level) => {
    friend.account.recommender = host.no;
    friend.character.level = level;
    rewardRecommender(friend.account, game);
    return (host.mail ?? []).length;
  };
  assert.deepEqual(
    [grow(friends[0], 10), grow(friends[1], 19), grow(friends[2], 9), grow(friends[2], 10), grow(friends[2], 11)],
    [0, 0, 0, 1, 1],
  );
  assert.deepEqual(
    recommendInfo(host, game).rewardList.map((step) => step.recommended_cnt),
    [3, 0, 0],
  );
  friends.forEach((friend) => grow(friend, 30));
  assert.equal(host.mail.length, 3);
  const { itemInfo } = ask(hostPlayer, post.receivePost, { rNo: host.mail[1].no });
  assert.equal(itemInfo.i_no, recommendInfo(host, game).rewardList[1].i_no);
  assert.equal(friends[0].account.mail, undefined);
});

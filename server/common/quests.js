import { kindRecord } from '../goods/items.js';
import { addTexts, Refusal } from '../refusal.js';

addTexts({
  noReward: { kr: '받을 수 있는 보상이 없어요.', en: 'There is no reward to receive.' },
});

/** What waits for the character's next step, or undefined once all is received. */
const nextReward = ({ questsDone = 0 }, data) => data.quests[questsDone];

/** A level below 0 ends the line. */
export function questInfo({ character }, data) {
  const reward = nextReward(character, data);
  if (!reward) return { receive_level: -1 };
  return { receive_level: reward.level, itemInfo: kindRecord(data.item(reward.itemNo), { i_cnt: reward.count }) };
}

export function receiveQuestReward({ character, goods }, data) {
  const reward = nextReward(character, data);
  if (!reward || character.level < reward.level) throw new Refusal('noReward');
  goods.add(reward.itemNo, reward.count);
  character.questsDone = (character.questsDone ?? 0) + 1;
}

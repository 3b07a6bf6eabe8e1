import { achievementList, receiveAchievement } from './achievements.js';

export default {
  getAchievementList: (player, { type }, game) => ({ achievementList: achievementList(player, type, game) }),

  getAchievementReward: (player, { achNo }, game) => ({ itemInfoList: receiveAchievement(player, achNo, game) }),
};

/*
 * Pairs each achievement request with the key it goes out under; listing takes the type as a
 * number, claiming a reward as text.
 */
#pragma once

#include <string>

namespace game {

inline constexpr const char* KEY_GET_ACHIEVEMENT_LIST = "getAchievementList";
inline constexpr const char* KEY_GET_ACHIEVEMENT_REWARD = "getAchievementReward";

namespace request {

void getAchievementList(int type);
void getAchievementReward(int achNo, const std::string& achType);

}  // namespace request

}  // namespace game

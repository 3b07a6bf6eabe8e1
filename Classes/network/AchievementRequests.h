#pragma once

#include <string>

namespace game {

namespace request {

void getAchievementList(int type);
void getAchievementReward(int achNo, const std::string& achType);

}  // namespace request

}  // namespace game

#pragma once

#include <string>

namespace game {

struct AchievementRequests {
    static void getAchievementList(int type);
    static void getAchievementReward(int achNo, const std::string& achType);
};

}  // namespace game

/*
 * Packs the arguments of the two achievement requests into named values and passes them to ask,
 * both under "achievement".
 */
#include "network/AchievementRequests.h"

#include "network/Request.h"

namespace game {

namespace request {

void getAchievementList(int type) {
    ask("achievement", KEY_GET_ACHIEVEMENT_LIST, {{"type", type}});
}

void getAchievementReward(int achNo, const std::string& achType) {
    ask("achievement", KEY_GET_ACHIEVEMENT_REWARD, {{"achNo", achNo}, {"achType", achType}});
}

}  // namespace request
}  // namespace game

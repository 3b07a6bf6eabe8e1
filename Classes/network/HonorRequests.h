#pragma once

#include <string>

#include "engine/base/Value.h"
#include "lib/Game.h"

namespace game {

namespace request {

void getTodayDungeonRankList();
void getPastDungeonRankList(int interval);
void getRankCharacterDetailInfo(int clearNo, int requestCNo);
void getRewardInfo(ValueList rewardNoList);
void getGuildRankList();
void getPrivateRankList();
void getHonorRankList(int limit, const std::string& type);

}  // namespace request

}  // namespace game

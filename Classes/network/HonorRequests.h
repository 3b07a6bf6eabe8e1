#pragma once

#include <string>

#include "core/Game.h"
#include "engine/base/Value.h"

namespace game {

struct HonorRequests {
    static void getTodayDungeonRankList();
    static void getPastDungeonRankList(int interval);
    static void getRankCharacterDetailInfo(int clearNo, int requestCNo);
    static void getRewardInfo(ValueList rewardNoList);
    static void getGuildRankList();
    static void getPrivateRankList();
    static void getHonorRankList(int limit, const std::string& type);
};

}  // namespace game

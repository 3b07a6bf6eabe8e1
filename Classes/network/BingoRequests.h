#pragma once

#include "core/Game.h"
#include "engine/base/Value.h"

namespace game {

struct BingoRequests {
    static void getBingoInfo();
    static void checkBingo(int selectNumber);
    static void getBingoReward(ValueList rewardIndexList);
};

}  // namespace game

#pragma once

#include "engine/base/Value.h"
#include "lib/Game.h"

namespace game {

namespace request {

void getBingoInfo();
void checkBingo(int selectNumber);
void getBingoReward(ValueList rewardIndexList);

}  // namespace request

}  // namespace game

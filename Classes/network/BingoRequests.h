/*
 * Declares the bingo requests and their keys; one getBingoReward call can name several rewards, as
 * it takes a list of indexes.
 */
#pragma once

#include "engine/base/Value.h"
#include "lib/Game.h"

namespace game {

inline constexpr const char* KEY_GET_BINGO_INFO = "getBingoInfo";
inline constexpr const char* KEY_CHECK_BINGO = "checkBingo";
inline constexpr const char* KEY_GET_BINGO_REWARD = "getBingoReward";

namespace request {

void getBingoInfo();
void checkBingo(int selectNumber);
void getBingoReward(ValueList rewardIndexList);

}  // namespace request

}  // namespace game

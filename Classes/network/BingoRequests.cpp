/*
 * Sends the bingo requests under "bingo": checking a number goes through trade, the info and the
 * rewards through ask.
 */
#include "network/BingoRequests.h"

#include "network/Request.h"

namespace game {

namespace request {

void getBingoInfo() {
    ask("bingo", KEY_GET_BINGO_INFO);
}

void checkBingo(int selectNumber) {
    trade("bingo", KEY_CHECK_BINGO, {{"selectNumber", selectNumber}});
}

void getBingoReward(ValueList rewardIndexList) {
    ask("bingo", KEY_GET_BINGO_REWARD, {{"rewardIndexList", std::move(rewardIndexList)}});
}

}  // namespace request
}  // namespace game

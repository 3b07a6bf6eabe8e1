#include "network/BingoRequests.h"

#include "constants/RequestKeys.h"
#include "network/Request.h"

namespace game {

void BingoRequests::getBingoInfo() {
    ask("bingo", KEY_GET_BINGO_INFO);
}

void BingoRequests::checkBingo(int selectNumber) {
    ask("bingo", KEY_CHECK_BINGO, {{"selectNumber", selectNumber}});
}

void BingoRequests::getBingoReward(ValueList rewardIndexList) {
    ask("bingo", KEY_GET_BINGO_REWARD, {{"rewardIndexList", std::move(rewardIndexList)}});
}

}  // namespace game

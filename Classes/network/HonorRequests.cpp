#include "network/HonorRequests.h"

#include "constants/RequestKeys.h"
#include "network/Request.h"

namespace game {

void HonorRequests::getTodayDungeonRankList() {
    ask("honor", KEY_GET_TODAY_DUNGEON_RANK_LIST);
}

void HonorRequests::getPastDungeonRankList(int interval) {
    ask("honor", KEY_GET_PAST_DUNGEON_RANK_LIST, {{"interval", interval}});
}

void HonorRequests::getRankCharacterDetailInfo(int clearNo, int requestCNo) {
    ask("honor", KEY_GET_RANK_CHARACTER_DETAIL_INFO, {{"clearNo", clearNo}, {"request_cNo", requestCNo}});
}

void HonorRequests::getRewardInfo(ValueList rewardNoList) {
    ask("honor", KEY_GET_REWARD_INFO, {{"rewardNoList", std::move(rewardNoList)}});
}

void HonorRequests::getGuildRankList() {
    ask("honor", KEY_GET_GUILD_RANK_LIST);
}

void HonorRequests::getPrivateRankList() {
    ask("honor", KEY_GET_PRIVATE_RANK_LIST);
}

void HonorRequests::getHonorRankList(int limit, const std::string& type) {
    ask("honor", KEY_GET_HONOR_RANK_LIST, {{"limit", limit}, {"type", type}});
}

}  // namespace game

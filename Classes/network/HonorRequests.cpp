/*
 * Sends the requests of the "honor" group, which ask for rankings, a ranked character's details
 * and rewards. All of them go through ask.
 */
#include "network/HonorRequests.h"

#include "network/Request.h"

namespace game {

namespace request {

void getTodayDungeonRankList() {
    ask("honor", KEY_GET_TODAY_DUNGEON_RANK_LIST);
}

void getPastDungeonRankList(int interval) {
    ask("honor", KEY_GET_PAST_DUNGEON_RANK_LIST, {{"interval", interval}});
}

void getRankCharacterDetailInfo(int clearNo, int requestCNo) {
    ask("honor", KEY_GET_RANK_CHARACTER_DETAIL_INFO, {{"clearNo", clearNo}, {"request_cNo", requestCNo}});
}

// The list is this function's own copy or a list moved into it, so moving it on leaves a caller
// who passed a named list undisturbed.
void getRewardInfo(ValueList rewardNoList) {
    ask("honor", KEY_GET_REWARD_INFO, {{"rewardNoList", std::move(rewardNoList)}});
}

void getGuildRankList() {
    ask("honor", KEY_GET_GUILD_RANK_LIST);
}

void getPrivateRankList() {
    ask("honor", KEY_GET_PRIVATE_RANK_LIST);
}

void getHonorRankList(int limit, const std::string& type) {
    ask("honor", KEY_GET_HONOR_RANK_LIST, {{"limit", limit}, {"type", type}});
}

}  // namespace request
}  // namespace game

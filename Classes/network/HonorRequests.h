/*
 * Names the messages of the "honor" group and declares their senders. The player's own record is
 * not consulted for any of them.
 */
#pragma once

#include <string>

#include "engine/base/Value.h"
#include "lib/Game.h"

namespace game {

inline constexpr const char* KEY_GET_TODAY_DUNGEON_RANK_LIST = "getTodayDungeonRankList";
inline constexpr const char* KEY_GET_PAST_DUNGEON_RANK_LIST = "getPastDungeonRankList";
inline constexpr const char* KEY_GET_RANK_CHARACTER_DETAIL_INFO = "getRankCharacterDetailInfo";
inline constexpr const char* KEY_GET_REWARD_INFO = "getRewardInfo";
inline constexpr const char* KEY_GET_GUILD_RANK_LIST = "getGuildRankList";
inline constexpr const char* KEY_GET_PRIVATE_RANK_LIST = "getPrivateRankList";
inline constexpr const char* KEY_GET_HONOR_RANK_LIST = "getHonorRankList";

namespace request {

void getTodayDungeonRankList();
void getPastDungeonRankList(int interval);
void getRankCharacterDetailInfo(int clearNo, int requestCNo);
// Taken by value: a caller who no longer needs the list can std::move it in and spare a copy.
void getRewardInfo(ValueList rewardNoList);
void getGuildRankList();
void getPrivateRankList();
void getHonorRankList(int limit, const std::string& type);

}  // namespace request

}  // namespace game

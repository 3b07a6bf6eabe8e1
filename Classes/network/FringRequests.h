/*
 * Names the messages of the "fring" group and declares their senders. Exploring starts with a
 * fring and a dungeon, while the later requests name the exploration by its advNo.
 */
#pragma once

#include <string>

namespace game {

inline constexpr const char* KEY_GET_FRING_INFO = "getFringInfo";
inline constexpr const char* KEY_EXPLORE_FRING = "exploreFring";
inline constexpr const char* KEY_ADD_FRING_SLOT = "addFringSlot";
inline constexpr const char* KEY_GET_SUMMON_INFO = "getSummonInfo";
// The text is shorter than the name of its sender, summonFring, so searching for one will not find
// the other.
inline constexpr const char* KEY_SUMMON = "summon";
// Sent by getFeedFringInfo, although the text has no "get".
inline constexpr const char* KEY_FEED_FRING_INFO = "feedFringInfo";
inline constexpr const char* KEY_FEED_FRING = "feedFring";
inline constexpr const char* KEY_GET_FRING_DETAIL = "getFringDetail";
inline constexpr const char* KEY_UPGRADE_FRING = "upgradeFring";
inline constexpr const char* KEY_FINISH_NOW = "finishNow";
inline constexpr const char* KEY_EXPLORE_REWARD = "exploreReward";
inline constexpr const char* KEY_EXPLORE_REWARD_INVEN_LIST = "exploreRewardInvenList";
inline constexpr const char* KEY_GET_EXPLORE_REWARD_ITEM = "getExploreRewardItem";

namespace request {

void getFringInfo();
void addFringSlot();
// Asks for "DUNGEON" with a dungeon and the fring chosen for it, or -1; or for "FRING" with a fring.
void getFringDetail(const std::string& type, int no, int fringRNo);
void getSummonInfo(int rNo);
void summonFring(int rNo);
void getFeedFringInfo(int rNo, int fringRNo);
void feedFring(int rNo, int fringRNo);
void upgradeFring(int rNo);
void exploreFring(int rNo, int dNo);
// The price is an int64_t, so amounts beyond the range of int keep their value.
void finishNow(int advNo, int64_t price);
void exploreReward(int advNo);
void exploreRewardInvenList(int advNo);
// Needs both the reward and the exploration it came from.
void getExploreRewardItem(int rewardNo, int advNo);

}  // namespace request

}  // namespace game

#pragma once

#include <string>

namespace game {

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
void finishNow(int advNo, int price);
void exploreReward(int advNo);
void exploreRewardInvenList(int advNo);
void getExploreRewardItem(int rewardNo, int advNo);

}  // namespace request

}  // namespace game

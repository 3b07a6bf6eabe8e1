#pragma once

#include <string>

namespace game {

struct FringRequests {
    static void getFringInfo();
    static void addFringSlot();
    // Asks for "DUNGEON" with a dungeon and the fring chosen for it, or -1; or for "FRING" with a fring.
    static void getFringDetail(const std::string& type, int no, int fringRNo);
    static void getSummonInfo(int rNo);
    static void summonFring(int rNo);
    static void getFeedFringInfo(int rNo, int fringRNo);
    static void feedFring(int rNo, int fringRNo);
    static void upgradeFring(int rNo);
    static void exploreFring(int rNo, int dNo);
    static void finishNow(int advNo, int price);
    static void exploreReward(int advNo);
    static void exploreRewardInvenList(int advNo);
    static void getExploreRewardItem(int rewardNo, int advNo);
};

}  // namespace game

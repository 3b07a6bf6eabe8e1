/*
 * Sends the requests of the "fring" group: slots, summoning, feeding, upgrading and exploring.
 * Nearly all pass their arguments straight on; getFringDetail builds its parameters according to
 * the type asked for.
 */
#include "network/FringRequests.h"

#include "network/Request.h"

namespace game {

namespace request {

void getFringInfo() {
    ask("fring", KEY_GET_FRING_INFO);
}

void addFringSlot() {
    trade("fring", KEY_ADD_FRING_SLOT);
}

// The meaning of no depends on type. ("DUNGEON", 12, 7) sends dNo 12 and rNo 7, and ("DUNGEON",
// 12, -1) sends dNo 12 with no rNo. ("FRING", 7, -1) sends rNo 7, and there fringRNo is ignored.
// Another type sends the type alone.
void getFringDetail(const std::string& type, int no, int fringRNo) {
    ValueMap parameters;
    if (type == "DUNGEON") {
        parameters.set("dNo", no);
        if (fringRNo != -1) parameters.set("rNo", fringRNo);
    } else if (type == "FRING") {
        parameters.set("rNo", no);
    }
    parameters.set("type", type);
    ask("fring", KEY_GET_FRING_DETAIL, parameters);
}

void getSummonInfo(int rNo) {
    ask("fring", KEY_GET_SUMMON_INFO, {{"rNo", rNo}});
}

void summonFring(int rNo) {
    trade("fring", KEY_SUMMON, {{"rNo", rNo}});
}

void getFeedFringInfo(int rNo, int fringRNo) {
    ask("fring", KEY_FEED_FRING_INFO, {{"rNo", rNo}, {"fringRNo", fringRNo}});
}

void feedFring(int rNo, int fringRNo) {
    ask("fring", KEY_FEED_FRING, {{"rNo", rNo}, {"fringRNo", fringRNo}});
}

void upgradeFring(int rNo) {
    trade("fring", KEY_UPGRADE_FRING, {{"rNo", rNo}});
}

void exploreFring(int rNo, int dNo) {
    ask("fring", KEY_EXPLORE_FRING, {{"rNo", rNo}, {"dNo", dNo}});
}

// The caller supplies the price, kept at 64 bits.
void finishNow(int advNo, int64_t price) {
    trade("fring", KEY_FINISH_NOW, {{"advNo", advNo}, {"price", price}});
}

void exploreReward(int advNo) {
    trade("fring", KEY_EXPLORE_REWARD, {{"advNo", advNo}});
}

void exploreRewardInvenList(int advNo) {
    ask("fring", KEY_EXPLORE_REWARD_INVEN_LIST, {{"advNo", advNo}});
}

void getExploreRewardItem(int rewardNo, int advNo) {
    trade("fring", KEY_GET_EXPLORE_REWARD_ITEM, {{"rewardNo", rewardNo}, {"advNo", advNo}});
}

}  // namespace request
}  // namespace game

/*
 * Opens the achievement menu in the village and plays the server for it. The answers are built by
 * describe() and handed over by list() or answer(). The results are read from the texts on the
 * screen, the requests in `sent` and the counts in player().
 */
#include "core/Texts.h"
#include "model/Player.h"
#include "support/game/VillageTest.h"

namespace game {
namespace {

class AchievementTest : public VillageTest {
protected:
    // The number is also part of the description, so canRead("deed2") tells whether entry 2 is
    // shown. The category goes into ach_type2, while the type is the same for all entries.
    static std::string describe(int no, const std::string& category, int isComplete, int isReceived = 0) {
        return R"({"ach_no": )" + std::to_string(no) + R"(, "ach_type": "DAILY", "ach_type2": ")" + category +
               R"(", "ach_desc": "deed)" + std::to_string(no) + R"(", "ach_endCnt": 3, "isComplete": )" +
               std::to_string(isComplete) + R"(, "isReceived": )" + std::to_string(isReceived) +
               R"(, "rewardList": [{"i_name": "prize"}]})";
    }
    static void list(const std::string& entries) {
        answer("getAchievementList", R"({"achievementList": [)" + entries + "]}");
        step();
    }
};

TEST_F(AchievementTest, ShowsACategoryAtATime) {
    sent.clear();
    openMenu(STRUCTURE_ACHIEVEMENT, 2);
    EXPECT_NE(sent.front().find("getBadgeInfo"), std::string::npos) << "what waits behind the tabs";
    EXPECT_EQ(lastSent("type"), "getAchievementList 2");
    list(describe(1, "DUNGEON", 0) + ", " + describe(2, "COMMUNITY", 0) + ", " + describe(3, "NEW", 0));
    EXPECT_TRUE(canRead("deed1") && canRead("deed2") && canRead("deed3"));
    // This tab leaves only the COMMUNITY entry. The next one has no entry and shows a text
    // instead.
    press(text("0071"));
    EXPECT_TRUE(!canRead("deed1") && canRead("deed2") && !canRead("deed3"));
    press(text("0069"));
    EXPECT_TRUE(canRead(text("0548")));
}

TEST_F(AchievementTest, ARewardIsClaimedOnceAndTheListComesAnew) {
    player().achievementTabCounts[TAB_DAILY] = 2;
    openMenu(STRUCTURE_ACHIEVEMENT, 1);
    const std::string waiting = describe(7, "DUNGEON", 1) + ", " + describe(8, "DUNGEON", 1);
    list(waiting);
    sent.clear();
    press(text("0075"));
    // Both rows offer the same button, and the press reaches the first one, number 7.
    EXPECT_EQ(lastSent("achNo"), "getAchievementReward 7");
    press(text("0075"));
    run(1);
    // The two requests are the claim for 7 and the new list. The second press sent nothing, as a
    // claim was still under way.
    EXPECT_EQ(sent.size(), 2u) << "the other one has to wait";
    EXPECT_EQ(lastSent("type"), "getAchievementList 1");
    answer("getAchievementReward", R"({"itemInfoList": [{"i_name": "prize"}]})");
    EXPECT_EQ(player().achievementTabCounts[TAB_DAILY], 1);
    EXPECT_EQ(player().dailyMissionReceivedCount, 1);

    // Entry 7 is now marked as received, so the only button left belongs to 8.
    list(describe(7, "DUNGEON", 1, 1) + ", " + describe(8, "DUNGEON", 1));
    EXPECT_TRUE(canRead(text("0074")));
    press(text("0075"));
    EXPECT_EQ(lastSent("achNo"), "getAchievementReward 8");

    // A refusal leaves the reward where it was.
    refuse("getAchievementReward");
    press(Alert::BUTTON_1);
    run(1);
    refuse("getAchievementList");
    press(Alert::BUTTON_1);
    // Both the claim and the new list were refused, yet the button is back and the same reward can
    // be claimed again.
    EXPECT_TRUE(canRead(text("0075")));
    press(text("0075"));
    EXPECT_EQ(lastSent("achNo"), "getAchievementReward 8");

    // The connection breaks and is back: the list stands still no longer.
    run(2);
    sent.clear();
    // Resuming is what a screen goes through after a reconnect, and it has to ask for the list
    // again.
    dynamic_cast<Screen*>(village->getMenu()->getLeft())->resume();
    EXPECT_EQ(lastSent("type"), "getAchievementList 1");
}

}  // namespace
}  // namespace game

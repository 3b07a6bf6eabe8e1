/*
 * Tests the ranking pages of the honour building and the popups that open from rankings. The test
 * plays the server itself: a page or popup sends its request, lastSent reads that back, and answer
 * or refuse gives the reply as JSON. What the player can then read is checked with canRead. A
 * request stays open until the test replies, so the order of touches and replies is the very thing
 * under test, and moving one line changes the case.
 */
#include "core/Texts.h"
#include "records/ClearTeamDetailPopup.h"
#include "records/RewardDetailPopup.h"
#include "support/game/VillageTest.h"
#include "toolkit/ListView.h"

namespace game {
namespace {

class RankingTest : public VillageTest {
protected:
    void openPage(int tab) { openMenu(STRUCTURE_HONOR, tab); }
    // Goes down through two nested NinePatch boxes to the list. The steps are not checked for
    // null, so a page with a list must be open.
    ListView* findList() {
        return village->getMenu()->getLeft()->findChild<NinePatch>()->findChild<NinePatch>()->findChild<ListView>();
    }
    // Touches the small arrow to an older week (-1) or a newer one (1), beside the box on top.
    void turn(int direction) {
        // The outer box is the measure: -1 touches 154.5 left of its middle, 1 as far to the
        // right, both 42 below its upper edge.
        const Node* page = village->getMenu()->getLeft()->findChild<NinePatch>();
        tap(page->convertToStageSpace(
            {page->getWidth() / 2 + static_cast<float>(direction) * 154.5f, page->getHeight() - 42}));
        run(1);
    }
};

// Puts more in unchanged before the closing brace, so it has to begin with a comma: character(8,
// ', "owner": 1') gives c_no 8, c_name hero8 and owner 1 in one object.
std::string character(int no, const std::string& more = {}) {
    return R"({"c_no": )" + std::to_string(no) + R"(, "c_name": "hero)" + std::to_string(no) + "\"" + more + "}";
}

TEST_F(RankingTest, ClearRecordsGoBackSevenWeeks) {
    openPage(1);
    EXPECT_EQ(lastSent("interval"), "getPastDungeonRankList 0");
    const auto reply = [] {
        answer("getPastDungeonRankList", R"({"date": "now", "rankList": [], "myTeamInfo": null})");
    };
    reply();
    EXPECT_TRUE(canRead(text("0103")));
    sent.clear();
    turn(1);
    EXPECT_TRUE(sent.empty()) << "there is no newer week";
    turn(-1);
    turn(-1);
    // The first of the two turns has sent its request; the second came while that was still open
    // and sent nothing.
    EXPECT_EQ(sent.size(), 1u) << "one at a time";
    // This refuses week 1. Its answer still comes after the alert, so the loop below goes on with
    // week 2.
    refuse("getPastDungeonRankList");
    press(Alert::BUTTON_1);
    answer("getPastDungeonRankList", R"({"rankList": [], "myTeamInfo": {"characterList": [)" + character(5) + "]}}");
    EXPECT_TRUE(canRead("hero5")) << "whoever else is ranked";
    for (int week = 2; week <= 7; ++week) {
        turn(-1);
        EXPECT_EQ(lastSent("interval"), "getPastDungeonRankList " + std::to_string(week));
        reply();
    }
    sent.clear();
    // Week 7 has been answered and no request is open, so it is the limit alone that keeps this
    // turn silent.
    turn(-1);
    EXPECT_TRUE(sent.empty());
}

TEST_F(RankingTest, ATeamIsKnownByItsOwnerAndShowsItsMembersAsTheyWere) {
    openPage(1);
    // The owner stands between two others, so taking the first or the last member would give a
    // wrong name. The 2 in the text counts the others: three members less the owner.
    const std::string team = character(7) + ", " + character(8, R"(, "owner": 1)") + ", " + character(9);
    answer("getPastDungeonRankList",
           R"({"rankList": [{"clear_no": 31, "clear_time": "01 : 02 . 3", "characterList": [)" + team +
               R"(]}, {"clear_no": 32}], "myTeamInfo": {"rank": 40, "clear_no": 33,
                                         "characterList": [)" +
               character(5) + "]}}");
    EXPECT_TRUE(canRead(text("0630", "hero8", 2)));
    EXPECT_TRUE(canRead("01 : 02 . 3"));
    EXPECT_TRUE(canRead("hero5"));
    press(text("0630", "hero8", 2));
    auto* popup = village->findChild<ClearTeamDetailPopup>();
    ASSERT_TRUE(popup);
    const Node* name = findText(popup, "hero9");
    ASSERT_TRUE(name);
    // Half the width leads from the middle of the name to its left edge, and 25 more to what
    // stands before it.
    tap(centreOf(name) - Vec2{name->getWidth() / 2 + 25, 0});
    EXPECT_EQ(lastSent("clearNo"), "getRankCharacterDetailInfo 31");
    EXPECT_EQ(lastRequest()["request_cNo"].asInt(), 9);
}

TEST_F(RankingTest, HonorIsRankedPageByPageAndAroundThePlayer) {
    openPage(2);
    EXPECT_EQ(lastSent("type"), "getHonorRankList thisWeek");
    // Ranks start at first, names at first + 100: page(21, 2) gives hero121 and hero122.
    const auto page = [](int first, int count) {
        std::string entries;
        for (int no = first; no < first + count; ++no)
            entries += (no > first ? ", " : "") +
                       character(no + 100, R"(, "c_honorPoint": 1, "c_rank": )" + std::to_string(no));
        answer("getHonorRankList", R"({"honorRankList": [)" + entries + "]}");
    };
    page(1, 20);
    auto* list = findList();
    list->setContentOffset(list->getMaximumOffset());
    run(0.5f);
    // The limit counts from the top of the ranking, 20 and then 40, while the answer brings just
    // the entries from rank 21 on.
    EXPECT_EQ(lastSent("limit"), "getHonorRankList 40");
    page(21, 2);
    list->setContentOffset(list->getMaximumOffset());
    run(0.5f);
    EXPECT_TRUE(canRead("hero122"));

    press(text("0182"));
    EXPECT_EQ(lastSent("type"), "getHonorRankList myRank");
    EXPECT_EQ(lastSent("limit"), "getHonorRankList 20");
    answer("getHonorRankList", R"({"notFound": 1, "msg": "none"})");
    EXPECT_EQ(lastSent("type"), "getHonorRankList thisWeek") << "who has no place sees the best";
    page(1, 3);
    press(Alert::BUTTON_1);

    turn(-1);
    EXPECT_EQ(lastSent("type"), "getHonorRankList past");
    answer("getHonorRankList", R"({"notFound": 1, "msg": "none"})");
    press(Alert::BUTTON_1);
    EXPECT_TRUE(canRead("hero101") && canRead(text("0176"))) << "still this week";
    // The past week was not found, so the page still stands at this week and asks for myRank, not
    // pastMyRank.
    press(text("0182"));
    EXPECT_EQ(lastSent("type"), "getHonorRankList myRank");
    page(1, 3);

    // The page asks again when it resumes. The refusal must not undo the choice of the player's
    // own rank.
    dynamic_cast<Screen*>(village->getMenu()->getLeft())->resume();
    refuse("getHonorRankList", "refused");
    press(Alert::BUTTON_1);
    turn(-1);
    EXPECT_EQ(lastSent("type"), "getHonorRankList pastMyRank") << "the list that is shown stays chosen";
}

TEST_F(RankingTest, OfTwoListsInOneBreathTheLastIsShown) {
    openPage(2);
    answer("getHonorRankList", R"({"honorRankList": [)" + character(7) + "]}");
    press(text("0182"));
    turn(-1);
    EXPECT_EQ(lastSent("type"), "getHonorRankList pastMyRank");
    // This answers the older question, myRank, which the turn to the past week has overtaken.
    answer("getHonorRankList", R"({"notFound": 1, "msg": "none"})");
    EXPECT_FALSE(canRead("none")) << "nobody wants to know any more";
    answer("getHonorRankList", R"({"honorRankList": [)" + character(8) + "]}");
    EXPECT_TRUE(canRead("hero8") && canRead(text("0175")));

    // The table of another ranking was closed before it came.
    openPopup(RewardDetailPopup::create(JsonDocument::parse(R"({"gold": [4]})")))->removeFromParent();
    openPopup(RewardDetailPopup::create(JsonDocument::parse(R"({"gold": [3]})")));
    // Reward 4 belongs to the popup that is gone, and its answer comes first. The open one must
    // wait for reward 3.
    answer("getRewardInfo", R"({"rewardList": [{"reward_no": 4, "i_no": 27, "i_name": "Hat"}]})");
    answer("getRewardInfo", R"({"rewardList": [{"reward_no": 3, "i_no": 26, "i_name": "Cap"}]})");
    EXPECT_TRUE(canRead("Cap"));
}

TEST_F(RankingTest, WithoutAnEventExperienceCounts) {
    openPage(4);
    // The outer brace stays open here, so that each answer below can add its own eventInfo and
    // close it.
    const std::string entries = R"({"rankList": [)" + character(7, R"(, "c_exp": 1234, "c_eventPoint": 5678)") +
                                R"(], "myRankInfo": )" + character(5, R"(, "rank": 99)");
    answer("getPrivateRankList", entries + R"(, "eventInfo": {"e_no": 0}})");
    EXPECT_TRUE(canRead("1,234") && canRead("hero5") && !canRead(text("0102")));
    answer("getPrivateRankList", entries + R"(, "eventInfo": {"e_no": 3, "reward": {}}})");
    EXPECT_TRUE(canRead("5,678") && canRead(text("0102")));
    press("hero7");
    EXPECT_EQ(lastSent(), "getCharacterDetail ");
}

TEST_F(RankingTest, TheRewardsOfALostAnswerAreAskedForAgain) {
    // Forgets what was sent before the connection is renewed, so that only requests made by the
    // reconnect itself are counted.
    const auto isAskedAgain = [this] {
        sent.clear();
        reconnect();
        return countSent("getRewardInfo") > 0;
    };
    openPopup(RewardDetailPopup::create(JsonDocument::parse(R"({"gold": [3]})")));
    EXPECT_TRUE(isAskedAgain());
    answer("getRewardInfo", R"({"rewardList": [{"reward_no": 3, "i_no": 26, "i_name": "Cap"}]})");
    EXPECT_FALSE(isAskedAgain());

    const Node* name = findText(scene(), "Cap");
    ASSERT_TRUE(name);
    tap(name->convertToStageSpace({-20, name->getHeight() / 2}));
    EXPECT_EQ(lastKey(), "getItemInfo") << "beside what the player wears";
}

}  // namespace
}  // namespace game

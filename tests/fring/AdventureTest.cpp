/*
 * Plays whole adventures of frings against a scripted server: a test presses what a player would
 * press, checks the request that went out, and then hands in the reply itself. The order of
 * answer, refuse and push is therefore the order of the network, and several tests hold a reply
 * back until the screen has moved on. Most steps go from the list or the map to the details popup,
 * then through a question to a request. The reward tests build on the same helpers and start from
 * a fring that has come back.
 */
#include "core/Texts.h"
#include "fring/FringDetailPopup.h"
#include "fring/FringResultLayer.h"
#include "fring/FringTest.h"
#include "lobby/WorldMap.h"
#include "market/RewardShopLayer.h"
#include "model/Player.h"
#include "toolkit/BackKey.h"

namespace game {
namespace {

// Adds the two ways to the details popup, from the list and from the map, and finds the layers
// afresh at each call, so a closed popup shows up as null and not as a stale pointer.
class AdventureTest : public FringTest {
protected:
    // Forgets the requests made on the way in, so that a later countSent counts what the test
    // itself has caused. The list request of the opening is therefore not among them.
    void open(const std::string& frings, int slots = 2) {
        openMenu(STRUCTURE_FRING, 1);
        answerList(frings, slots);
        run(0.2f);
        sent.clear();
    }
    // The chapter is opened when the map shows none yet; a second visit finds it open and goes
    // straight to the dungeon. Any number but 1 leads to the Woods.
    void visit(int dungeonNo) {
        WorldMap* map = findBelow<WorldMap>(village);
        if (map->getChapter() == 0) map->showChapter(1);
        run(2);
        press(dungeonNo == 1 ? "LV 0 Meadow" : "LV 0 Woods");
    }
    // With an empty `one` the reply has no fringInfo member at all, which stands for a dungeon
    // without a chosen fring. answerDetail("", 1, 90) sends {"dNo": 1, "successRate": 90,
    // "defaultRate": 90}.
    static void answerDetail(const std::string& one, int dungeonNo, int rate = 95) {
        answer("getFringDetail",
               (one.empty() ? "{" : R"({"fringInfo": )" + one + ", ") +
                   formatText(R"("dNo": %d, "successRate": %d, "defaultRate": 90})", dungeonNo, rate));
        run(1);
    }
    FringDetailPopup* popup() const { return findBelow<FringDetailPopup>(village); }
    FringResultLayer* result() const { return findBelow<FringResultLayer>(village); }
};

TEST_F(AdventureTest, AFringIsChosenForADungeonAndLeavesOnce) {
    open(fring(1) + "," + fring(2) + "," + fring(3, away(2)));
    visit(1);
    EXPECT_EQ(lastSent("dNo"), "getFringDetail 1");
    answerDetail("", 1, 90);
    EXPECT_TRUE(popup());
    EXPECT_FALSE(canRead("Fring3")) << "is away";
    press("Fring2");
    EXPECT_EQ(lastSent("rNo"), "getFringDetail 2");
    EXPECT_EQ(lastSent("dNo"), "getFringDetail 1");
    answerDetail(fring(2), 1);
    // The default rate is 90 and the rate with this fring 95, so the difference of 5 is shown as
    // its own share.
    EXPECT_TRUE(canRead("(90%+5%)"));

    press(text("0883"));
    confirm();
    EXPECT_EQ(lastSent("dNo"), "exploreFring 1");
    // The first request is still unanswered here. A second press and yes must not send the fring
    // twice, which the count of 1 below proves.
    press(text("0883"));
    confirm();
    EXPECT_EQ(countSent("exploreFring"), 1u);
    answer("exploreFring");
    EXPECT_EQ(lastSent("type"), "getFringDetail FRING");
    // Fring3 was away from the start, and with Fring2 gone too both slots are taken.
    answerDetail(fring(2, away(1)), 1);
    EXPECT_TRUE(canRead(text("0865") + ": 2 / 2"));
    // The clock starts at 20:14:59 and the fring is due at 20:30:00, which is 901 seconds. The
    // runs so far have used up a few of them, so 14 whole minutes are left.
    EXPECT_TRUE(canRead(text("0874", 14)));
    press(text("0198"));
    EXPECT_FALSE(popup());
    EXPECT_TRUE(canRead("Fring1"));
}

TEST_F(AdventureTest, WhoHasLeftMeanwhileIsNotSentAgain) {
    openMenu(STRUCTURE_FRING, 1);
    // The connection is renewed before the list has ever been answered, so the screen has to go on
    // waiting instead of claiming that there are no frings.
    reconnect();
    EXPECT_TRUE(canRead(text("0863")));
    EXPECT_FALSE(canRead(text("0870"))) << "nobody knows yet";
    answerList(fring(1));
    EXPECT_FALSE(canRead(text("0863")));
    visit(1);
    answerDetail(fring(1), 1);
    press(text("0883"));
    // Swaps the fring's state while the question is open. It was at home when the question was
    // asked, so the check has to be repeated at the yes; otherwise exploreFring would go out for a
    // fring on its way.
    popup()->show({.fring = Fring::create(JsonDocument::parse(fring(1, away(2)))), .dungeonNo = 1});
    confirm();
    EXPECT_TRUE(canRead(text("0898")));
    EXPECT_EQ(countSent("exploreFring"), 0u);
}

TEST_F(AdventureTest, MoreThanThereAreSlotsForStayAtHome) {
    // The single slot is taken by Fring2, so the press is turned down at once, without a question
    // and without a request.
    open(fring(1) + "," + fring(2, away(2)), 1);
    visit(1);
    answerDetail(fring(1), 1);
    press(text("0883"));
    EXPECT_TRUE(canRead(text("0897")));
    EXPECT_EQ(countSent("exploreFring"), 0u);

    // A slot costs 50 diamonds in the fixture's settings: 49 is one short and sends nothing, 50 is
    // just enough.
    player().setDiamond(49);
    press(text("0865") + ": 1 / 1");
    confirm();
    EXPECT_EQ(countSent("addFringSlot"), 0u);
    press(Alert::BUTTON_1);
    player().setDiamond(50);
    press(text("0865") + ": 1 / 1");
    confirm();
    EXPECT_EQ(lastSent(), "addFringSlot ");
    answer("addFringSlot", R"({"fring_slotCnt": 2, "gold": 1000, "diamond": 0})");
    // The 2 comes from fring_slotCnt in the answer, and the purse is likewise set to what the
    // answer says.
    EXPECT_TRUE(canRead(text("0865") + ": 1 / 2"));
    EXPECT_EQ(player().getDiamond(), 0);
}

TEST_F(AdventureTest, ARefusalLeavesTheMapOpen) {
    open(fring(1));
    visit(1);
    refuse("getFringDetail");
    EXPECT_FALSE(popup());
    // The refusal's message has to be closed first, as the map is pressed next.
    press(Alert::BUTTON_1);
    visit(2);
    EXPECT_EQ(lastSent("dNo"), "getFringDetail 2");
    // Nobody waits for an answer that comes after the popup has closed.
    answerDetail("", 2);
    press("Fring1");
    press(text("0198"));
    // The details of Fring1 were asked for just before the popup was closed. Their late arrival
    // must not bring it back.
    answerDetail(fring(1), 2);
    EXPECT_FALSE(popup());

    visit(1);
    answerDetail("", 1);
    // A new connection closes the popup and asks for the list once more; open has cleared the
    // earlier request, hence the count of 1.
    reconnect();
    EXPECT_FALSE(popup());
    EXPECT_EQ(countSent("getFringInfo"), 1u);
}

TEST_F(AdventureTest, WhatWasTouchedLastIsShown) {
    open(fring(1));
    visit(1);
    // A message that the server sends by itself arrives while the dungeon's details are
    // outstanding, and the next press gets through although they have not come.
    push("chatMsg");
    press("Fring1");
    EXPECT_EQ(lastSent("type"), "getFringDetail FRING");
    // This answers the older question, about the dungeon, and is dropped since the fring was
    // touched later. Only the second answer opens the popup.
    answerDetail("", 1);
    EXPECT_FALSE(popup());
    answerDetail(fring(1), 0);
    ASSERT_TRUE(popup());
    EXPECT_TRUE(popup()->getFring());
}

TEST_F(AdventureTest, ThePriceOfAnEarlyReturnIsAskedAgainWhenItHasChanged) {
    open(fring(1, away(1)));
    press("Fring1");
    answerDetail(fring(1, away(1)), 0);
    EXPECT_EQ(popup()->getDungeonNo(), 1) << "where it is, whatever was asked";
    press(text("0888"));
    confirm();
    // About 14 minutes are left. Two tens of minutes are begun at 10 diamonds each, which makes
    // 20.
    EXPECT_EQ(lastSent("price"), "finishNow 20");
    // A refreshPrice in the reply means that nothing has been paid yet: the question comes again,
    // and the next yes must carry the new price of 10.
    answer("finishNow", R"({"refreshPrice": 10})");
    confirm();
    EXPECT_EQ(lastSent("price"), "finishNow 10");
    sent.clear();
    // The player has 100 diamonds, so a new price of 101 ends the matter without another question.
    answer("finishNow", R"({"refreshPrice": 101})");
    EXPECT_FALSE(canRead(text("0893"))) << "more than the player has";
    press(text("0888"));
    confirm();
    // A reply without refreshPrice is the success: the purse takes its numbers, the count of
    // completed adventures goes to 1 and the details are asked for again.
    answer("finishNow", R"({"gold": 1000, "diamond": 90})");
    EXPECT_EQ(player().getFringCompleteCount(), 1);
    EXPECT_EQ(player().getDiamond(), 90);
    EXPECT_EQ(lastSent("rNo"), "getFringDetail 1");
}

TEST_F(AdventureTest, AnOverdueFringIsLookedForEveryTenSeconds) {
    // The clock starts at 20:14:59, so the fring is due after two seconds. About 8 seconds in,
    // nothing has been asked yet; about 12 seconds in, the list has been asked for once.
    open(fring(1, away(1, "Mon Jan 06 2020 20:15:01")));
    run(8);
    EXPECT_EQ(countSent("getFringInfo"), 0u);
    run(4);
    EXPECT_EQ(countSent("getFringInfo"), 1u);
    // Once the list says that the fring is back, the asking ends: another 12 seconds leave the
    // count at 1.
    answerList(fring(1, back(1)));
    run(12);
    EXPECT_EQ(countSent("getFringInfo"), 1u);
}

TEST_F(AdventureTest, GrownFringsRiseOrGoFree) {
    // Both are at level 30, and the grade decides what is offered: Fring1 of grade 1 can rise,
    // Fring2 of grade 5 can be set free.
    open(fring(1, R"(, "f_level": 30)") + "," + fring(2, R"(, "f_level": 30, "f_grade": 5)"));
    press("Fring1");
    answerDetail(fring(1, R"(, "f_level": 30)"), 0);
    press(text("0890"));
    confirm();
    EXPECT_EQ(lastSent("rNo"), "upgradeFring 1");
    answer("upgradeFring", R"({"fringInfo": {"r_no": 1, "f_grade": 2, "f_level": 1}})");
    run(3);
    EXPECT_TRUE(canRead(text("0659")));
    press(text("0198"));

    press("Fring2");
    answerDetail(fring(2, R"(, "f_level": 30, "f_grade": 5)"), 0);
    press(text("0889"));
    confirm();
    // isDelete takes the fring out of the list and closes its popup. The 200 diamonds are the 100
    // of the fixture and 100 for the release.
    answer("upgradeFring", R"({"isDelete": 1, "gold": 1000, "diamond": 200})");
    run(1);
    EXPECT_FALSE(popup());
    EXPECT_FALSE(canRead("Fring2"));
    EXPECT_EQ(player().getDiamond(), 200);
}

TEST_F(AdventureTest, TheListShowsWhatNobodyWaitedFor) {
    open(fring(1, R"(, "f_level": 30)") + "," + fring(2));
    press("Fring1");
    answerDetail(fring(1, R"(, "f_level": 30)"), 0);
    press(text("0890"));
    confirm();
    press(text("0198"));
    ASSERT_FALSE(popup());
    // Another one is looked at by now.
    network()->removeLoading();
    press("Fring2");
    answerDetail(fring(2), 0);
    sent.clear();
    // The answer is about fring 1 while the popup shows fring 2. The popup must keep its own fring
    // and grade, and the news reaches the list by a new request.
    answer("upgradeFring", R"({"fringInfo": {"r_no": 1, "f_grade": 2, "f_level": 1}})");
    EXPECT_EQ(popup()->getFring()->getRNo(), 2);
    EXPECT_EQ(popup()->getFring()->getGrade(), 1);
    EXPECT_EQ(lastKey(), "getFringInfo");
}

// --- The reward ---

class RewardTest : public AdventureTest {
protected:
    void SetUp() override {
        AdventureTest::SetUp();
        Settings::getInstance()->setBool("TEMPSHOP", true);
    }
    // Leaves exploreReward unanswered and the result layer open, so the caller decides how it goes
    // on. The 70 is the adv_no that away puts into each record. A failed ASSERT in here ends this
    // helper, not the test that called it.
    void collect() {
        player().setFringCompleteCount(2);
        open(fring(1, back(1)));
        press("Fring1");
        answerDetail(fring(1, back(1)), 1);
        press(text("0892"));
        ASSERT_EQ(lastSent("advNo"), "exploreReward 70");
        ASSERT_TRUE(result());
    }
    // Also false when the layer has gone, so it can be asked at any moment.
    bool canLeave() const { return result() && findText(result(), text("0001")); }
};

TEST_F(RewardTest, EveryOutcomeEndsWithAWayBack) {
    const std::string items = R"({"i_no": 1, "i_name": "Linen", "i_cnt": 2, "i_isBundle": 1})";
    const struct {
        const char* name;
        std::string reply;
        bool hasChest;
        std::string words;
    } cases[] = {
        {"a win", R"("rewardExp": 50, "isLevelUp": 0, "rewardList": [)" + items + "]", true, "Linen"},
        {"a level", R"("rewardExp": 75, "isLevelUp": 1, "rewardList": [)" + items + "," + items + "]", true, "Linen"},
        {"a defeat", R"("rewardExp": 5, "isLevelUp": 0, "rewardList": [])", false, text("0913")},
        {"nothing at all", R"("x": 0)", false, text("0913")},
    };
    // Each round goes through the whole way from opening the house to closing it, so the cases do
    // not lean on one another.
    for (const auto& [name, reply, hasChest, words] : cases) {
        SCOPED_TRACE(name);
        collect();
        // Compares pointers, not letters: `name` is bound to the array's own element, so the third
        // case is recognised by its address. The last case stays without is_success and must still
        // end with a way back.
        const std::string success = name == cases[2].name ? R"(, "is_success": 0)" : "";
        answer("exploreReward", R"({"fringInfo": )" + fring(1, back(1) + success) + ", " + reply + "}");
        EXPECT_EQ(player().getFringCompleteCount(), 1);
        // Long enough for the show to play out. With a chest it then waits for the player's tap,
        // and the way back appears after that.
        run(16);
        if (hasChest) {
            EXPECT_FALSE(canLeave());
            tap({240, 176});
            run(3);
        }
        EXPECT_TRUE(findText(result(), words));
        ASSERT_TRUE(canLeave());
        handleBackKey();
        EXPECT_FALSE(result());
        EXPECT_EQ(lastSent("rNo"), "getFringDetail 1");
        // Answers the request made by leaving and closes the house, so that the next round can
        // open it anew.
        answerDetail(fring(1), 0);
        village->getMenu()->close();
        run(1);
    }
}

TEST_F(RewardTest, AFullBagLeadsThroughAShop) {
    collect();
    // isInvenOpen reports a full bag. The reply lists no items; they come later with
    // exploreRewardInvenList.
    answer("exploreReward", R"({"isInvenOpen": 1, "rewardExp": 0, "fringInfo": )" + fring(1, back(1)) + "}");
    run(12);
    tap({240, 176});
    run(2);
    press(Alert::BUTTON_1);
    EXPECT_FALSE(findText(result(), text("0001"))) << "it makes room for the shop";
    EXPECT_TRUE(result()->findChild<ColorLayer>()->isVisible()) << "its dark ground stays";
    ASSERT_EQ(countSent("exploreRewardInvenList"), 1u);
    answer("exploreRewardInvenList",
           R"({"rewardList": [{"i_no": 1, "i_name": "Linen", "rewardNo": 5, "i_cnt": 1, "i_type": "ETC"},
                                                      {"i_no": 2, "i_name": "Iron", "rewardNo": 6, "i_cnt": 1, "i_type": "ETC"}]})");
    run(1);
    // Picks the first item, as the request for rewardNo 5 below confirms.
    tap({107, 231});
    run(0.5f);
    press(text("0007"), findBelow<RewardShopLayer>(scene()));
    confirm();
    ASSERT_EQ(lastSent("rewardNo"), "getExploreRewardItem 5");
    answer("getExploreRewardItem", R"({"gold": 1000, "diamond": 100})");
    run(1);
    // Backs out of the shop with Iron still untaken and says yes to doing so. The result then
    // shows Linen, which was taken, and not Iron.
    handleBackKey();
    confirm();
    run(3);
    EXPECT_TRUE(findText(result(), "Linen"));
    EXPECT_FALSE(findText(result(), "Iron"));
    EXPECT_TRUE(canLeave());
}

TEST_F(RewardTest, ARefusalOrSilenceKeepsTheReward) {
    collect();
    refuse("exploreReward");
    EXPECT_FALSE(result());
    EXPECT_TRUE(canRead("no"));
    // The count was set to 2 by collect and may fall only when a reward has really been given.
    EXPECT_EQ(player().getFringCompleteCount(), 2);
    press(Alert::BUTTON_1);
    answerDetail(fring(1, back(1)), 1);

    press(text("0892"));
    // No answer comes at all this time. After 16 seconds the layer must offer the way out by
    // itself, or the player would be stuck in it.
    network()->removeLoading();
    run(16);
    ASSERT_TRUE(canLeave());
    handleBackKey();
    EXPECT_FALSE(result());
    EXPECT_EQ(player().getFringCompleteCount(), 2);
    // The late answer finds no result layer but is still booked: the count falls from 2 to 1 and
    // the details are refreshed.
    answer("exploreReward", R"({"rewardExp": 5})");
    EXPECT_EQ(player().getFringCompleteCount(), 1);
    EXPECT_EQ(lastSent("rNo"), "getFringDetail 1");
}

TEST_F(AdventureTest, YesSendsNoOther) {
    open(fring(1) + "," + fring(2));
    visit(1);
    answerDetail(fring(1), 1);
    press("Fring2");
    ASSERT_EQ(lastSent("rNo"), "getFringDetail 2");
    push("chatMsg", R"({"cNo": 1, "cName": "x", "msgType": "NORMAL_CHAT", "msg": "hi"})");
    press(text("0883"));  // sends Fring1
    // The details of Fring2 arrive while the question about Fring1 stands, so the popup's fring
    // changes beneath it.
    answerDetail(fring(2), 1);
    // Two outcomes are fine: the question has been withdrawn and there is nothing to confirm, or
    // it is still there and its yes means Fring1.
    if (findBelow<Alert>(scene())) confirm();
    EXPECT_NE(lastSent("rNo"), "exploreFring 2") << "asked about Fring1";
}

}  // namespace
}  // namespace game

/*
 * Follows two ways of using things from the bag: an egg is handed over, looked into and opened,
 * and food is handed to a chosen fring. In both, a first request brings a preview and a second
 * one, sent after a question, does the deed. The reply to the second carries no fring, so what the
 * result shows has to come from the preview. Late and refused replies are tried on the same path.
 */
#include "core/Texts.h"
#include "fring/FringResultLayer.h"
#include "fring/FringTest.h"
#include "inventory/InvenLayer.h"
#include "model/Player.h"
#include "support/game/ItemEntry.h"
#include "toolkit/BackKey.h"

namespace game {
namespace {

class RaisingTest : public FringTest {
protected:
    // Each value serves as record number, item number and slot at once, which is why the berries
    // appear as "item3".
    enum Owned { EGG = 1, SWORD, BERRIES };

    // Tab 2 is for eggs and tab 3 for feeding. The bag is answered here, while the list of frings
    // on tab 3 is left for the test to answer.
    void open(int tab) {
        openMenu(STRUCTURE_FRING, tab);
        answerBag();
    }
    void answerBag() {
        const auto item = [](int rNo, const char* type, int count) {
            return describeItem({.rNo = rNo, .no = rNo, .type = type, .slotNo = rNo, .count = count});
        };
        // The egg and the berries are of type FRING and the sword of type ETC, so the sword serves
        // as the thing that is turned away.
        answer("getInvenList", R"({"slotCnt": 12, "invenItemList": [)" + item(EGG, "FRING", 2) + "," +
                                   item(SWORD, "ETC", 1) + "," + item(BERRIES, "FRING", 9) + "]}");
    }
    // Hands the item over as a touch in the bag would and returns whether it was accepted. The
    // right half of the menu must be the bag, already answered, or there is nothing to find.
    bool hand(int rNo) const {
        auto* bag = dynamic_cast<InvenLayer*>(village->getMenu()->getRight());
        return bag->handOver(bag->getItemTable()->getItems().find(rNo));
    }
    FringResultLayer* result() const { return findBelow<FringResultLayer>(village); }
};

TEST_F(RaisingTest, AnEggBecomesTheFringThatWasSeenInIt) {
    open(2);
    EXPECT_FALSE(hand(SWORD));
    EXPECT_TRUE(canRead(text("0914")));
    EXPECT_TRUE(hand(EGG));
    EXPECT_EQ(lastSent("rNo"), "getSummonInfo 1");
    answer("getSummonInfo", R"({"summonPrice": 1000, "summonInfo": )" + fring(0) + "}");
    EXPECT_TRUE(canRead("Fring0"));

    // One gold short of the price of 1000: the message comes at once and no request leaves.
    player().setGold(999);
    press(text("0903"), village->getMenu()->getLeft());
    EXPECT_TRUE(canRead(text("0144")));
    EXPECT_EQ(countSent("summon"), 0u);
    player().setGold(1000);
    run(3);
    press(text("0903"), village->getMenu()->getLeft());
    confirm();
    EXPECT_EQ(lastSent("rNo"), "summon 1");
    // The reply names no fring. "Fring0" in the result is the one remembered from getSummonInfo.
    answer("summon", R"({"gold": 0, "diamond": 100})");
    EXPECT_EQ(player().getGold(), 0);
    run(6);
    EXPECT_TRUE(findText(result(), "Fring0"));
    handleBackKey();
    EXPECT_FALSE(result());
    // The egg is used up, so closing the result asks for the bag again.
    EXPECT_EQ(lastSent(), "getInvenList ");
}

TEST_F(RaisingTest, NoOtherEggIsOpenedThanTheOneInTheQuestion) {
    open(2);
    ASSERT_TRUE(hand(EGG));
    answer("getSummonInfo", R"({"summonPrice": 10, "summonInfo": )" + fring(0) + "}");
    ASSERT_TRUE(hand(BERRIES));
    // Makes the button work while the second preview is still on its way; the question then
    // concerns the egg.
    network()->removeLoading();
    press(text("0903"), village->getMenu()->getLeft());
    ASSERT_TRUE(canRead(text("0905")));
    // The second preview would put another fring and a price of 900 under a question asked about
    // 10 gold, so the question has to go.
    answer("getSummonInfo", R"({"summonPrice": 900, "summonInfo": )" + fring(1) + "}");
    EXPECT_FALSE(canRead(text("0905")));
    EXPECT_EQ(countSent("summon"), 0u);
}

TEST_F(RaisingTest, AFringIsChosenThenFedAndKeepsWhatItHasBecome) {
    open(3);
    // Food is turned away as long as no fring has been chosen.
    EXPECT_FALSE(hand(BERRIES));
    EXPECT_TRUE(canRead(text("0916")));
    answerList(fring(7) + "," + fring(8, R"(, "f_level": 30)"));
    press("Fring7");
    EXPECT_FALSE(hand(SWORD));
    EXPECT_TRUE(hand(BERRIES));
    EXPECT_EQ(lastSent("fringRNo"), "feedFringInfo 7");
    // foodCnt limits what is laid out: 4 of the 9 berries. afterFring is the state that the fring
    // will have after the meal.
    answer("feedFringInfo", R"({"foodCnt": 4, "afterFring": )" + fring(7, R"(, "f_level": 4, "f_exp": 240)") + "}");
    EXPECT_TRUE(canRead("item3 x4"));

    // Needs an answered feedFringInfo, and ends with the result layer open and feedFring
    // unanswered. The ASSERTs leave this lambda only, not the test.
    const auto feed = [this] {
        tap(village->getMenu()->getLeft()->convertToStageSpace({96, 41}));
        run(1);
        confirm();
        ASSERT_EQ(lastSent("fringRNo"), "feedFring 7");
        ASSERT_TRUE(result());
    };
    feed();
    refuse("feedFring");
    EXPECT_FALSE(result());
    press(Alert::BUTTON_1);
    EXPECT_TRUE(canRead("LV 2")) << "nothing has changed";

    feed();
    // Even a reply without any gain must not leave the old level standing in the result.
    answer("feedFring", R"({"rewardExp": 0, "isLevelUp": 0})");
    run(9);
    EXPECT_FALSE(findText(result(), "LV 2"));
    handleBackKey();
    answerBag();
    EXPECT_TRUE(hand(BERRIES));
    answer("feedFringInfo", R"({"afterFring": )" + fring(7, R"(, "f_level": 4, "f_exp": 240)") + "}");

    feed();
    // 40 points and 200 more make 240, where level 4 begins. The reply itself holds no level; it
    // is taken from afterFring.
    answer("feedFring", R"({"rewardExp": 200, "isLevelUp": 1})");
    run(8);
    EXPECT_TRUE(findText(result(), "LV 4"));
    handleBackKey();
    EXPECT_FALSE(result());
    answerBag();
    EXPECT_TRUE(canRead("LV 4"));
    EXPECT_FALSE(canRead("LV 2"));
    EXPECT_TRUE(canRead(text("fringFood"))) << "there is room for more food";
}

}  // namespace
}  // namespace game

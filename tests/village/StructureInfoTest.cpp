/*
 * Buys grades for the shop in its menu and checks the prices, the payment request and when the
 * grade changes. open() sets money, structure and menu; a tap on a price then asks for
 * confirmation, and only the server's answer raises the grade. The last tests deal with answers
 * that come late, in between or not at all.
 */
#include "engine/base/Clock.h"
#include "growth/CharacterPopup.h"
#include "model/Player.h"
#include "model/Structure.h"
#include "support/FindText.h"
#include "support/game/GameTest.h"
#include "toolkit/Alert.h"
#include "village/MenuLayer.h"
#include "village/MenuPages.h"

namespace game {
namespace {

class StructureInfoTest : public GameTest {
protected:
    static constexpr Vec2 PAY_GOLD{290, 49};
    static constexpr Vec2 PAY_DIAMONDS{386, 49};

    // Prices are pairs of gold and diamonds, indexed by the present grade: the step from 1 to 2
    // costs 100 or 1, the step from 2 to 3 costs lastPrice or 2.
    void open(int grade, int64_t gold, int64_t diamonds, int64_t lastPrice = 200) {
        player().setGold(gold);
        player().setDiamond(diamonds);
        // The two empty records put the shop at index 2, where it is looked up by its number.
        player().setStructureList(readRecords<Structure>(JsonDocument::parse(
            R"([{}, {}, {"s_no": 2, "s_name": "Shop", "s_maxGrade": 3, "s_costList": [[0, 0], [100, 1], [)" +
            std::to_string(lastPrice) + R"(, 2]],
                "s_descList": ["first", "second", "third"]}])")));
        shop = player().getStructureList()[STRUCTURE_SHOP];
        shop->setGrade(grade);
        root = show(EmptyScreen::create());
        menu = MenuLayer::create({.structureNo = STRUCTURE_SHOP, .tab = 0});
        root->addChild(menu);
        run(1);
    }
    std::string lastPayment() const {
        // A payment in gold for the shop reads "upgradeStructure2gold".
        return lastKey() + lastRequest()["structureNo"].asText() + lastRequest()["costType"].asText();
    }

    Screen* root = nullptr;
    RefPtr<MenuLayer> menu;
    RefPtr<Structure> shop;
};

TEST_F(StructureInfoTest, RaisesTheBuildingOnceTheServerHasBeenPaid) {
    open(2, 200, 1);
    EXPECT_TRUE(findText(menu, "second"));
    EXPECT_TRUE(findText(menu, "third"));
    tap(PAY_DIAMONDS);  // one too few
    run(0.5f);
    // The step costs two diamonds and the player has one: an alert says so and nothing is sent.
    EXPECT_TRUE(sent.empty());
    root->findChild<Alert>()->removeFromParent();

    tap(PAY_GOLD);
    confirm();
    EXPECT_EQ(lastPayment(), "upgradeStructure2gold");
    // After a refusal the grade stays, and the same step can be paid for again.
    refuse("upgradeStructure");
    root->findChild<Alert>()->removeFromParent();
    EXPECT_EQ(shop->getGrade(), 2);

    tap(PAY_GOLD);
    confirm();
    EXPECT_EQ(sent.size(), 2u);
    answer("upgradeStructure", R"({"gold": 0, "diamond": 0})");
    EXPECT_EQ(shop->getGrade(), 3);
    EXPECT_FALSE(menu->isRunning());
}

TEST_F(StructureInfoTest, AStepMayCostBillions) {
    // The price is above 2,147,483,647, the largest 32-bit integer, so it has to stay 64 bits wide
    // all the way.
    open(2, 3'000'000'000, 0, 3'000'000'000);
    EXPECT_TRUE(canRead("3,000,000,000"));
    tap(PAY_GOLD);
    run(GROWTH);
    EXPECT_TRUE(canRead("3000000000"));
    confirm();
    EXPECT_EQ(lastPayment(), "upgradeStructure2gold");
}

TEST_F(StructureInfoTest, HasNothingToSellAtTheLastGrade) {
    open(3, 9999, 9999);
    EXPECT_TRUE(findText(menu, "third"));
    // There is money enough, but grade 3 is the last and so has no price.
    for (const Vec2 place : {PAY_GOLD, PAY_DIAMONDS}) tap(place);
    EXPECT_FALSE(root->findChild<Alert>());
}

TEST_F(StructureInfoTest, WhatWasPaidForStandsThoughNobodyWaited) {
    open(1, 500, 9);
    tap(PAY_GOLD);
    confirm();
    menu->removeFromParent();
    // The menu is gone by now, so the grade must be raised without its help.
    answer("upgradeStructure", R"({"gold": 400})");
    EXPECT_EQ(shop->getGrade(), 2);

    // Nor is an old price offered after an answer that was lost.
    open(1, 500, 9);
    tap(PAY_GOLD);
    run(GROWTH);
    ASSERT_TRUE(findBelow<Alert>(scene()));
    // The open question names the price from grade 1 while the list says grade 3. It has to
    // vanish, and the next tap finds nothing left to buy.
    answer("getStructureList", R"({"structureList": [{"s_no": 2, "s_grade": 3}]})");
    EXPECT_FALSE(findBelow<Alert>(scene()));
    tap(PAY_GOLD);
    EXPECT_FALSE(findBelow<Alert>(scene()));
    EXPECT_TRUE(findText(menu, "third"));
}

TEST_F(StructureInfoTest, NobodyPaysAgainBeforeTheAnswer) {
    open(1, 500, 9);
    tap(PAY_GOLD);
    confirm();
    ASSERT_EQ(countSent("upgradeStructure"), 1u);
    // A message of another kind doesn't count as the answer to the payment. The new menu must know
    // of the open request too, although it didn't send it.
    push("chatMsg", R"({"cNo": 1, "cName": "x", "msgType": "NORMAL_CHAT", "msg": "hi"})");
    menu->removeFromParent();
    menu = MenuLayer::create({.structureNo = STRUCTURE_SHOP, .tab = 0});
    root->addChild(menu);
    run(1);
    tap(PAY_GOLD);
    run(GROWTH);
    // Whether the question appears again is left open; what counts is that no second request goes
    // out.
    if (findBelow<Alert>(scene())) confirm();
    EXPECT_EQ(countSent("upgradeStructure"), 1u)
        << "the step is paid for at the first price, the server takes the second";
}

TEST_F(StructureInfoTest, AnAnswerThatStaysAwayHoldsUpNoOther) {
    Clock::setForTest(0);
    root = show(EmptyScreen::create());
    RefPtr<CharacterPopup> a = showCharacter({.no = 7, .clearNo = 0});
    push("chatMsg", R"({"cNo": 1, "cName": "x", "msgType": "NORMAL_CHAT", "msg": "hi"})");
    a->removeFromParent();  // 7 is never answered
    run(60);
    // The request for 7 is still unanswered after a minute, and it must not keep the answer for 8
    // from opening its sheet.
    RefPtr<CharacterPopup> b = showCharacter({.no = 8, .clearNo = 0});
    answer("getCharacterDetail", R"({"character": {"c_no": 8, "c_name": "Eight", "j_no": 1}, "equipList": []})");
    EXPECT_TRUE(canRead("Eight")) << "once an answer has stayed away, no sheet opens any more";
    Clock::setForTest(-1);
}

}  // namespace
}  // namespace game

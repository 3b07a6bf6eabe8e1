/*
 * Works the menu, panels and dialogs of a battle through real taps and checks what they send,
 * store and show. Buttons are found by their place among the children of a layer, because
 * buttonsBelow collects them in that order. After an action the tests let some time pass, then
 * look the layer up again, since a closed one is gone from the tree.
 */
#include "battle/hud/BattleAggroLayer.h"
#include "battle/hud/BattleMenuLayer.h"
#include "battle/hud/BattleSurrenderLayer.h"
#include "battle/hud/RevivalLayer.h"
#include "battle/scene/BattleHud.h"
#include "constants/RelayTypes.h"
#include "core/BackKeyStack.h"
#include "core/Screens.h"
#include "support/game/BattleTest.h"
#include "toolkit/Alert.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

using BattleMenuTest = BattleTest;

// Walks the tree depth first and does not look inside a button once it has found one. The result
// follows the order of the children, so the indices used by the tests change when a layer adds its
// buttons in another order.
std::vector<RVKControlButton*> buttonsBelow(const Node* node) {
    std::vector<RVKControlButton*> buttons;
    for (const auto& child : node->getChildren()) {
        if (auto* button = dynamic_cast<RVKControlButton*>(child.get()))
            buttons.push_back(button);
        else
            for (auto* deeper : buttonsBelow(child.get())) buttons.push_back(deeper);
    }
    return buttons;
}

TEST_F(BattleMenuTest, AVoteIsGivenOnceAndClosesTheMenu) {
    // With four players a single vote is no majority, so the battle goes on and the menu can be
    // opened a second time. The second tap closes the menu as well but sends nothing more.
    start({.players = std::vector<BattleSetup::Player>(4)});
    // Looks the menu up afresh on each call; a pointer kept from the first round would refer to a
    // menu that has since closed.
    const auto findMenu = [this] { return layer->getInterfaceLayer()->findChild<BattleMenuLayer>(); };
    for (int i = 0; i < 2; ++i) {
        layer->getHud().onClickMenuBtn();
        run(0.5f);
        ASSERT_TRUE(findMenu());
        tap(buttonsBelow(findMenu())[1]);
        run(0.5f);
        EXPECT_FALSE(findMenu());
    }
    ASSERT_EQ(reports(TYPE_SURRENDER).size(), 1u);
    EXPECT_EQ(reports(TYPE_SURRENDER)[0]["unitType"].asText(), "C");
}

TEST_F(BattleMenuTest, TheMenuClosesByATouchBesideItOrTheBackKey) {
    start();
    const auto findMenu = [this] { return layer->getInterfaceLayer()->findChild<BattleMenuLayer>(); };
    layer->getHud().onClickMenuBtn();
    run(0.5f);
    // This point lies outside the menu, so the touch has to close it without hitting a button.
    tap({20, 20});
    run(0.5f);
    EXPECT_FALSE(findMenu());
    layer->getHud().onClickMenuBtn();
    run(0.5f);
    findMenu()->onBackKey();
    run(0.5f);
    EXPECT_FALSE(findMenu());
    // Closing must also take the menu off the back key stack, or the next press would still go to
    // it.
    EXPECT_FALSE(backKeyStack().getTop());
}

TEST_F(BattleMenuTest, TheMenuLeavesWhenTheRewardsCome) {
    start();
    layer->getHud().onClickMenuBtn();
    run(0.5f);
    // The menu is open when the rewards arrive and has to give way without being touched.
    layer->openRewards(BattleField::ClearType::Dungeon, {});
    run(0.1f);
    EXPECT_FALSE(layer->getInterfaceLayer()->findChild<BattleMenuLayer>());
}

TEST_F(BattleMenuTest, NobodyIsAskedToLeaveAWonBattle) {
    start();
    layer->getHud().askToLeave();
    run(0.1f);
    ASSERT_TRUE(screens().getRoot()->findChild<Alert>());
    // The question is already on the screen when the victory comes, so it must be withdrawn.
    // Asking again afterwards must not bring it back.
    layer->getMonsterActions().die(monster());
    run(0.1f);
    EXPECT_FALSE(screens().getRoot()->findChild<Alert>());
    layer->getHud().askToLeave();
    EXPECT_FALSE(screens().getRoot()->findChild<Alert>());
}

TEST_F(BattleMenuTest, TheAggroPanelIsSwitchedAtOnceAndForGood) {
    start();
    layer->getHud().makeTargetBox(monster());
    const Node* panel = layer->getHud().getBattleAggroLayer()->findChild<NinePatch>();
    EXPECT_TRUE(panel->isVisible());
    layer->getHud().onClickMenuBtn();
    run(0.5f);
    tap(buttonsBelow(layer->getInterfaceLayer()->findChild<BattleMenuLayer>())[2]);
    // No time passes between the tap and this check: the panel disappears at once.
    EXPECT_FALSE(panel->isVisible());
    // The fallback is true, so reading false proves that the choice was written to the settings.
    EXPECT_FALSE(Settings::getInstance()->getBool("isAggroViewLayer", true));
}

TEST_F(BattleMenuTest, VotesCountOnlyWhileTheirOwnersAreThere) {
    start({.players = std::vector<BattleSetup::Player>(4)});
    const Node* panel = layer->getHud().getSurrenderLayer()->findChild<NinePatch>();
    EXPECT_FALSE(panel->isVisible());
    // One vote brings the panel up. When its owner loses the connection the vote no longer counts,
    // and the panel hides although the vote was not taken back.
    hero(2)->setVotesSurrender(true);
    layer->getHud().updateSurrenderLayer();
    EXPECT_TRUE(panel->isVisible());
    hero(2)->setConnected(false);
    layer->getHud().updateSurrenderLayer();
    EXPECT_FALSE(panel->isVisible());
}

TEST_F(BattleMenuTest, ARevivalIsBoughtOnceAtThePriceShownLast) {
    battle = BattleSetup().start();
    hero(0)->setDiamond(20);
    int bought = 0;
    bool isRefused = true;
    // The callback holds the two locals by reference, so the test can turn a refusal into a
    // success without making a new offer. A refused payment adds nothing to bought.
    RevivalLayer* offer = show(RevivalLayer::create({.hero = hero(0), .payForRevival = [&] {
                                                         bought += isRefused ? 0 : 1;
                                                         return !isRefused;
                                                     }}));
    RVKControlButton* revive = buttonsBelow(offer)[1];
    offer->showCount(9, 30);
    tap(revive);
    EXPECT_EQ(bought, 0);
    run(1);
    offer->showCount(8, 20);
    tap(revive);
    run(1);
    // The tap before this one was refused at a price of 20 and must leave the button usable. The
    // next is accepted and makes bought 1; the one after it must not pay again.
    isRefused = false;
    tap(revive);
    run(1);
    tap(revive);
    EXPECT_EQ(bought, 1);
}

}  // namespace
}  // namespace game

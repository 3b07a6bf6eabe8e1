/*
 * Sends a player through the auction, the post and the shops, and judges each trade by what
 * changes in the bag and the purse. openBuilding() brings up one tab of a building, and buy()
 * carries a single purchase from the tap on a slot to the closing of whatever popup shows the
 * goods. One test follows a stack of ore from the bag to the auction, back by mail, and then buys
 * something there; the other empties its purse slot by slot over the tabs of two shops. Both post
 * a prepared account before they enter the village.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <tuple>
#include <utility>

#include "engine/storage/Settings.h"
#include "inventory/ItemInfoPopup.h"
#include "market/ShopPage.h"
#include "model/Player.h"
#include "model/StructureNo.h"
#include "network/NetworkManager.h"
#include "road/Villager.h"
#include "toolkit/Alert.h"
#include "toolkit/DescriptionLayer.h"
#include "toolkit/Layout.h"
#include "toolkit/QuantityInputPopup.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/RewardBoxPopup.h"
#include "village/MenuLayer.h"
#include "village/VillageScene.h"

namespace game {
namespace {

// Trade and mail on the real server.
class MarketRoadTest : public ::testing::Test, protected Villager {
protected:
    // Closes a menu that is still open before it opens the next, so that later searches for a page
    // or a text do not meet the old one. The runs in between let the scene settle.
    void openBuilding(int structureNo, int tab) {
        if (auto* menu = gamer.find<MenuLayer>()) menu->close();
        gamer.run(1);
        gamer.find<VillageScene>()->openMenu(structureNo, tab);
        gamer.run(1);
    }
    // Buys one piece from the given slot. The account must be able to pay: success is recognised
    // by a changed purse, so a refused purchase ends in a timeout.
    void buy(const ItemTableLayer* shelf, int slot) {
        // A shop that still waits for an answer sells nothing.
        ASSERT_TRUE(gamer.waitFor([] { return !NetworkManager::getInstance()->isLoading(); }));
        // All three currencies are compared together, so the caller need not know which one a slot
        // costs. If a price of 5 seals is paid, (100, 20, 50) becomes (100, 20, 45), and the
        // tuples differ.
        const auto purse = [] { return std::tuple(gold(), player().getDiamond(), player().getSeals()); };
        const auto before = purse();
        gamer.tap(centreOf(shelf->getSlotRect(slot)));
        gamer.run(0.5f);
        gamer.tapTextKey("0006");
        gamer.run(1);
        // Some goods ask for a quantity and get a 1 typed in; the others ask a plain question,
        // answered through its button.
        if (auto* pad = gamer.find<QuantityInputPopup>()) {
            pad->pressKey(1);
            pad->pressKey(QuantityInputPopup::KEY_OK);
        } else {
            const auto buttons = gamer.findAll<RVKControlButton>();
            // The search compares the tag of each button, not the pointer. The check against end()
            // has to come before the iterator is used.
            const auto yes = std::ranges::find(buttons, Alert::BUTTON_2, &RVKControlButton::getTag);
            ASSERT_NE(yes, buttons.end());
            gamer.tap(*yes);
        }
        ASSERT_TRUE(gamer.waitFor([&] { return purse() != before; }, 30));
        // What was won shows itself.
        ASSERT_TRUE(gamer.waitFor([this] {
            // A poll that still sees a popup presses back and reports false, so the wait ends only
            // on a look that finds neither kind. Several popups in a row are closed one by one.
            const bool isShown = gamer.find<ItemInfoPopup>() || gamer.find<RewardBoxPopup>();
            if (isShown) gamer.pressBackKey();
            return !isShown;
        }));
    }
    // Static, so that lambdas without a captured this can call it.
    static int64_t gold() { return player().getGold(); }
};

TEST_F(MarketRoadTest, OffersWithdrawsAndBuys) {
    constexpr int ORE = 42;
    startOnOwnDevice();
    for (const int structure : {STRUCTURE_AUCTION, STRUCTURE_POST})
        Settings::getInstance()->setBool(DescriptionLayer::getSettingKey(structure), true);
    gamer.post("/test/account", R"({"id": "garam", "gold": 9000000, "diamond": 20, "characters": [
        {"no": 905, "slotNo": 1, "name": "가람", "job": 1, "level": 10, "exp": 0, "fatigue": 50, "skillPoint": 1,
         "skills": {}, "talents": {}, "clearedDungeons": [], "bagSlots": 20,
         "items": [{"rNo": 501, "no": 42, "count": 10, "slotNo": 1}]}]})");
    ASSERT_NO_FATAL_FAILURE(returnToVillage("가람"));

    openBuilding(STRUCTURE_AUCTION, 3);
    // The bag has to hold the ten pieces from the posted account before any are offered; the same
    // count is the measure after the withdrawal.
    ASSERT_TRUE(gamer.waitFor([this] { return countInBag(ORE) == 10; }));
    ASSERT_NO_FATAL_FAILURE(offer(ORE));

    openBuilding(STRUCTURE_AUCTION, 2);
    ASSERT_TRUE(gamer.waitForText("철광석"));
    gamer.saveScreenshot("auction mine");
    gamer.tapText("철광석");
    gamer.run(1);
    gamer.tapTextKey("0545");
    gamer.run(1);
    gamer.tapTextKey("0003");
    EXPECT_TRUE(gamer.waitFor([this] { return !gamer.findText("철광석"); }));

    openBuilding(STRUCTURE_POST, 1);
    ASSERT_NO_FATAL_FAILURE(openLetter("등록을 취소했어요"));
    // The withdrawn ore comes back through the letter and not straight into the bag, so ten pieces
    // are expected only after it has been opened.
    EXPECT_TRUE(gamer.waitFor([this] { return countInBag(ORE) == 10; }));
    gamer.pressBackKey();
    gamer.run(1);

    openBuilding(STRUCTURE_AUCTION, 1);
    // Noted before the purchase, and captured by value below, so the comparison keeps the old
    // amount while gold() reads the current one.
    const int64_t before = gold();
    gamer.run(1);
    gamer.saveScreenshot("auction search");
    gamer.tap(Vec2{150, 130});
    gamer.run(1);
    gamer.tapTextKey("0006");
    gamer.run(1);
    gamer.saveScreenshot("auction purchase");
    gamer.tap(Vec2{285, 120});
    EXPECT_TRUE(gamer.waitFor([before] { return gold() < before; }));
    gamer.run(0.5f);
    gamer.saveScreenshot("auction bought");
}

// The account starts with plenty of each currency and 160 bag slots, because every purchase in the
// loops has to succeed for buy() to return without a failure.
TEST_F(MarketRoadTest, BuysOneOfEverythingThatIsOffered) {
    startOnOwnDevice();
    for (const int structure : {STRUCTURE_SHOP, STRUCTURE_GAMBLE})
        Settings::getInstance()->setBool(DescriptionLayer::getSettingKey(structure), true);
    gamer.post("/test/account", R"({"id": "garam", "gold": 90000000, "diamond": 9000, "seal": 500, "characters": [
        {"no": 905, "slotNo": 1, "name": "가람", "job": 1, "level": 10, "exp": 0, "fatigue": 50, "skillPoint": 1,
         "skills": {}, "talents": {}, "clearedDungeons": [], "bagSlots": 160, "items": []}]})");
    ASSERT_NO_FATAL_FAILURE(returnToVillage("가람"));
    // The number is the last tab to visit: tabs 1 and 2 of the first building, then 1 to 3 of the
    // second.
    for (const auto& [structure, tabs] : {std::pair{STRUCTURE_GAMBLE, 2}, std::pair{STRUCTURE_SHOP, 3}})
        for (int tab = 1; tab <= tabs; ++tab) {
            openBuilding(structure, tab);
            // Looked up again for each tab, since openBuilding() has closed the previous menu and
            // its shelf must not be used any longer.
            const auto* shelf = dynamic_cast<const ItemTableLayer*>(gamer.find<ShopPage>()->getDropArea());
            // The goods may arrive after the page. Without this wait the loop below would see an
            // empty first slot and pass without buying anything.
            ASSERT_TRUE(gamer.waitFor([shelf] { return shelf->getShownItem(0) != nullptr; }));
            // The first slot without an item ends the tab. The shelf is asked anew on each round,
            // so the loop follows what is shown after a purchase.
            for (int slot = 0; shelf->getShownItem(slot); ++slot) {
                SCOPED_TRACE(shelf->getShownItem(slot)->getName());
                ASSERT_NO_FATAL_FAILURE(buy(shelf, slot));
            }
        }
}

}  // namespace
}  // namespace game

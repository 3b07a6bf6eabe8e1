/*
 * Plays the item screens against a running server: storage, voucher, blacksmith, shop and devil's
 * cube. Each test gives the account a known bag through enterWith, opens a building, acts by taps
 * and drags, and then waits until the bag or the storage, written out by items(), reads as
 * expected. Positions for the gestures come from the tables on the screen, so a building has to be
 * open before the bag or the storage is touched.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "core/Texts.h"
#include "engine/storage/Settings.h"
#include "inventory/InvenLayer.h"
#include "inventory/StorageLayer.h"
#include "inventory/WorkPage.h"
#include "market/DevilCubeLayer.h"
#include "model/Player.h"
#include "model/StructureNo.h"
#include "road/Villager.h"
#include "toolkit/Layout.h"
#include "village/MenuLayer.h"
#include "village/VillageScene.h"

namespace game {
namespace {

// What players do with their things, on the real server.
class GoodsRoadTest : public ::testing::Test, protected Villager {
protected:
    // Into the village, with these in the bag.
    void enterWith(const std::string& things) {
        startOnOwnDevice();
        for (const char* guide : {"storageGuide", "enchantGuide", "shopGuide", "gambleGuide"})
            Settings::getInstance()->setBool(guide, true);
        // The things go into the JSON array as they stand, so they must be objects separated by
        // commas, without brackets around them. The post changes the server's account only; the
        // game has to come back into the village to show it.
        gamer.post("/test/account", R"({"id": "garam", "gold": 100, "characters": [
            {"no": 905, "slotNo": 1, "name": "가람", "job": 1, "level": 10, "exp": 0, "fatigue": 50, "skillPoint": 1,
             "skills": {}, "talents": {}, "clearedDungeons": [], "bagSlots": 20, "items": [)" +
                                        things + "]}]}");
        ASSERT_NO_FATAL_FAILURE(returnToVillage("가람"));
    }
    void open(int structureNo) {
        gamer.find<VillageScene>()->openMenu(structureNo);
        // Waits for an item and not just for the page, so the bag must not be empty here: an empty
        // one would use up the whole waiting time and fail.
        ASSERT_TRUE(gamer.waitFor([this] { return bag() && items(bag()->getItemTable()) != ""; }));
        gamer.run(1);
    }
    ItemTableLayer* storage() const { return gamer.find<StorageLayer>()->getItemTable(); }

    // Slots count from 0 here but from 1 in items(): what is dropped on slotOf(table, 6) is read
    // back as "7:".
    static Vec2 slotOf(const ItemTableLayer* table, int slot) {
        const Rect rect = table->getSlotRect(slot);
        return {rect.midX(), rect.midY()};
    }
    // "slot:kind x count"
    static std::string items(const ItemTableLayer* table) {
        // A space follows each entry, as in "2:57x2 3:1x37 ", so expected texts need it at the end
        // too; a table without items gives an empty text. It goes by what is shown, so a thing
        // laid on a work page is missing from it.
        std::string text;
        for (int slot = 0; slot < table->getItems().getCount(); ++slot)
            if (const Item* item = table->getShownItem(slot))
                text += std::to_string(slot + 1) + ":" + std::to_string(item->getNo()) + "x" +
                        std::to_string(item->getCount()) + " ";
        return text;
    }
};

TEST_F(GoodsRoadTest, KeepsSellsAndUsesItems) {
    ASSERT_NO_FATAL_FAILURE(enterWith(R"({"rNo": 501, "no": 26, "count": 1, "slotNo": 1},
        {"rNo": 502, "no": 57, "count": 3, "slotNo": 2}, {"rNo": 503, "no": 1, "count": 40, "slotNo": 3})"));
    ASSERT_NO_FATAL_FAILURE(open(STRUCTURE_STORAGE));
    gamer.saveScreenshot("storage");

    // The drop lands 20 off the middle of the slot, and still has to count for that slot.
    gamer.carry(slotOf(bag()->getItemTable(), 0), slotOf(storage(), 6) - Vec2{0, 20});
    EXPECT_TRUE(gamer.waitFor([this] { return items(storage()) == "7:26x1 "; }));

    // Three of the stack, to a free slot beside it.
    gamer.tap(slotOf(bag()->getItemTable(), 2));
    // The amount is chosen first and the free slot tapped last. Of 40 pieces 3 move to index 7,
    // which leaves 37 in the third slot and 3 in the eighth.
    gamer.tapTextKey("0010");
    gamer.run(1);
    gamer.tapText("3");
    gamer.tapTextKey("0001");
    gamer.tap(slotOf(bag()->getItemTable(), 7));
    EXPECT_TRUE(gamer.waitFor([this] { return items(bag()->getItemTable()) == "2:57x3 3:1x37 8:1x3 "; }));

    // Using one of the stack takes 3 down to 2 and must leave the stack just split as it is.
    gamer.tap(slotOf(bag()->getItemTable(), 1));
    gamer.tapTextKey("0009");
    gamer.run(1);
    gamer.tapTextKey("0003");
    EXPECT_TRUE(gamer.waitFor([this] { return items(bag()->getItemTable()) == "2:57x2 3:1x37 8:1x3 "; }));
    gamer.run(1);
    gamer.saveScreenshot("storage used");
    gamer.tapTextKey("0001");

    gamer.tap(slotOf(storage(), 6));
    gamer.tapTextKey("0005");
    gamer.run(1);
    gamer.saveScreenshot("storage sale");
    gamer.tapTextKey("0003");
    EXPECT_TRUE(gamer.waitFor([this] { return items(storage()).empty(); }));
    // The account began with 100 gold and nothing else was sold, so any rise comes from this sale;
    // the price itself is left open.
    EXPECT_GT(player().getGold(), 100);
    gamer.saveScreenshot("storage sold");
}

// A staff and an axe would both become the same sword.
TEST_F(GoodsRoadTest, ChangesTheWeaponThatTheVouchersRowNames) {
    ASSERT_NO_FATAL_FAILURE(enterWith(R"({"rNo": 501, "no": 110, "count": 1, "slotNo": 1},
        {"rNo": 502, "no": 19, "count": 1, "slotNo": 2}, {"rNo": 503, "no": 22, "count": 1, "slotNo": 3})"));
    ASSERT_NO_FATAL_FAILURE(open(STRUCTURE_STORAGE));
    gamer.tap(slotOf(bag()->getItemTable(), 0));
    gamer.tapTextKey("0009");
    gamer.run(1);
    gamer.tapTextKey("0003");
    ASSERT_TRUE(gamer.waitForTextKey("0953"));
    gamer.run(1);
    gamer.saveScreenshot("voucher");

    const std::string axe = "강철 수염의 도끼";
    Node* row = gamer.findText(text("0988", axe));
    ASSERT_TRUE(row);
    // The same button text can stand in several rows, so the right one is told by its height: its
    // middle is less than 20 away from that of the axe's row.
    for (Node* button : gamer.findTexts(text("0957")))
        if (std::abs(getStageRect(button).midY() - getStageRect(row).midY()) < 20) gamer.tap(button);
    // The question must name the axe before it is confirmed, which shows that the tap reached the
    // right row.
    ASSERT_TRUE(gamer.waitForText(text("0955", axe)));
    gamer.run(1);
    gamer.tapTextKey("0003");
    // The voucher from slot 1 is used up, item 22 in slot 3 has become 18, and item 19, which
    // could have been changed as well, is untouched.
    EXPECT_TRUE(gamer.waitFor([this] { return items(bag()->getItemTable()) == "2:19x1 3:18x1 "; }));
}

TEST_F(GoodsRoadTest, EnchantsASwordAndBreaksItUp) {
    ASSERT_NO_FATAL_FAILURE(enterWith(
        R"({"rNo": 501, "no": 10, "count": 1, "slotNo": 1}, {"rNo": 502, "no": 42, "count": 5, "slotNo": 2})"));
    ASSERT_NO_FATAL_FAILURE(open(STRUCTURE_BLACKSMITH));
    ASSERT_NO_FATAL_FAILURE(enchant(10));
    // One enchantment takes 2 of the 5 pieces of item 42 and 50 of the 100 gold.
    ASSERT_TRUE(gamer.waitFor([this] { return items(bag()->getItemTable()) == "1:10x1 2:42x3 "; }));
    EXPECT_EQ(bag()->getItemTable()->getShownItem(0)->getEnchant(), 1);
    EXPECT_EQ(player().getGold(), 50);

    gamer.find<MenuLayer>()->openTab(3);
    gamer.run(1);
    gamer.carry(slotOf(bag()->getItemTable(), 0), gamer.find<WorkPage>()->convertToStageSpace({95, 120}));
    ASSERT_TRUE(gamer.waitFor([this] { return items(bag()->getItemTable()) == "2:42x3 "; }));
    gamer.run(1);
    ASSERT_NO_FATAL_FAILURE(startWork([this] { return gamer.find<Alert>() != nullptr; }));
    ASSERT_NO_FATAL_FAILURE(press("0003"));
    ASSERT_NO_FATAL_FAILURE(press("0001"));
    EXPECT_TRUE(gamer.waitFor([this] {
        // Asks the slots themselves for row 501, as the shown bag has been without the sword since
        // it was laid on the page. Which parts come out is not fixed, so only their presence is
        // checked by number.
        const ItemSlots& things = bag()->getItemTable()->getItems();
        return !things.find(501) && things.countItems() >= 2;
    }));
    gamer.saveScreenshot("smithy parts");
}

// The server has heard the request, its answer never comes: the price is paid once, and the cap is there.
TEST_F(GoodsRoadTest, PaysOnceThoughTheConnectionBreaks) {
    ASSERT_NO_FATAL_FAILURE(enterWith(R"({"rNo": 501, "no": 33, "count": 1, "slotNo": 1})"));
    ASSERT_NO_FATAL_FAILURE(open(STRUCTURE_SHOP));
    gamer.find<MenuLayer>()->openTab(2);
    gamer.run(1);
    gamer.post("/test/fault", R"({"on": "buyShopItem", "drop": true})");
    ASSERT_NO_FATAL_FAILURE(buyCap());

    ASSERT_TRUE(gamer.waitForTextKey("0338"));
    startFromTitle();
    ASSERT_TRUE(waitForCharacters());
    gamer.tapText("가람");
    ASSERT_NO_FATAL_FAILURE(enterVillage());
    ASSERT_TRUE(gamer.waitFor([] { return !player().getStructureList().empty(); }));
    ASSERT_NO_FATAL_FAILURE(open(STRUCTURE_SHOP));
    EXPECT_EQ(items(bag()->getItemTable()), "1:33x1 2:26x1 ");
    // The cap costs 60, so a single payment leaves 40 of the 100 gold.
    EXPECT_EQ(player().getGold(), 40);
}

TEST_F(GoodsRoadTest, FreesABoundItemInTheDevilsCube) {
    ASSERT_NO_FATAL_FAILURE(enterWith(R"({"rNo": 501, "no": 26, "count": 1, "slotNo": 1, "owner": 905})"));
    gamer.post("/test/account", R"({"id": "garam", "seal": 3})");
    gamer.find<VillageScene>()->openMenu(STRUCTURE_GAMBLE, 3);
    ASSERT_TRUE(gamer.waitFor([this] { return bag() && !items(bag()->getItemTable()).empty(); }));
    gamer.run(1);
    gamer.tap(slotOf(bag()->getItemTable(), 0));
    gamer.run(0.5f);
    gamer.tapTextKey("0008");
    ASSERT_TRUE(gamer.waitForText(text("0928", 1)));
    gamer.run(1);
    gamer.tapTextKey("0003");
    // The bag has to be seen empty first: the text awaited at the end is the same as at the start,
    // and would also fit an item that had never left.
    ASSERT_TRUE(gamer.waitFor([this] { return items(bag()->getItemTable()).empty(); }));
    gamer.run(1);
    gamer.saveScreenshot("devil cube");

    gamer.tap(gamer.find<DevilCubeLayer>()->convertToStageSpace({62, 178}));
    gamer.run(0.5f);
    gamer.tapTextKey("devilCubeTakeOut");
    gamer.run(1);
    gamer.tapTextKey("0003");
    ASSERT_TRUE(gamer.waitFor([this] { return items(bag()->getItemTable()) == "1:26x1 "; }));
    // The item came in with the character's own number, 905, as its owner; 0 shows that it is
    // bound to nobody any more.
    EXPECT_EQ(bag()->getItemTable()->getShownItem(0)->getOwnerNo(), 0);
}

}  // namespace
}  // namespace game

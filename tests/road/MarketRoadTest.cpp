#include <gtest/gtest.h>

#include "engine/storage/Settings.h"
#include "model/Player.h"
#include "road/Villager.h"
#include "toolkit/DescriptionLayer.h"
#include "village/MenuLayer.h"
#include "village/StructureNo.h"
#include "village/VillageScene.h"

namespace game {
namespace {

// Trade and mail on the real server.
class MarketRoadTest : public ::testing::Test, protected Villager {
protected:
    void openBuilding(int structureNo, int tab) {
        if (auto* menu = player.find<MenuLayer>()) menu->close();
        player.run(1);
        player.find<VillageScene>()->openMenu(structureNo, tab);
        player.run(1);
    }
    static int64_t gold() { return player().getGold(); }
};

TEST_F(MarketRoadTest, OffersWithdrawsAndBuys) {
    constexpr int ORE = 42;
    startWithAccount();
    for (const int structure : {STRUCTURE_AUCTION, STRUCTURE_POST})
        Settings::getInstance()->setBool(DescriptionLayer::getSettingKey(structure), true);
    player.post("/test/account", R"({"id": "garam", "gold": 9000000, "diamond": 20, "characters": [
        {"no": 905, "slotNo": 1, "name": "가람", "job": 1, "level": 10, "exp": 0, "fatigue": 50, "skillPoint": 1,
         "skills": {}, "talents": {}, "clearedDungeons": [], "bagSlots": 20,
         "items": [{"rNo": 501, "no": 42, "count": 10, "slotNo": 1}]}]})");
    ASSERT_NO_FATAL_FAILURE(returnToVillage("가람"));

    openBuilding(STRUCTURE_AUCTION, 3);
    ASSERT_TRUE(player.waitFor([this] { return countInBag(ORE) == 10; }));
    ASSERT_NO_FATAL_FAILURE(offer(ORE));

    openBuilding(STRUCTURE_AUCTION, 2);
    ASSERT_TRUE(player.waitForText("철광석"));
    player.saveScreenshot("auction mine");
    player.tapText("철광석");
    player.run(1);
    player.tapTextKey("0545");
    player.run(1);
    player.tapTextKey("0003");
    EXPECT_TRUE(player.waitFor([this] { return !player.findText("철광석"); }));

    openBuilding(STRUCTURE_POST, 1);
    ASSERT_NO_FATAL_FAILURE(openLetter("등록을 취소했어요"));
    EXPECT_TRUE(player.waitFor([this] { return countInBag(ORE) == 10; }));
    player.pressBackKey();
    player.run(1);

    openBuilding(STRUCTURE_AUCTION, 1);
    const int64_t before = gold();
    player.run(1);
    player.saveScreenshot("auction search");
    player.tap(Vec2{150, 130});
    player.run(1);
    player.tapTextKey("0006");
    player.run(1);
    player.saveScreenshot("auction purchase");
    player.tap(Vec2{285, 120});
    EXPECT_TRUE(player.waitFor([before] { return gold() < before; }));
    player.run(0.5f);
    player.saveScreenshot("auction bought");
}

}  // namespace
}  // namespace game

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
        if (auto* menu = gamer.find<MenuLayer>()) menu->close();
        gamer.run(1);
        gamer.find<VillageScene>()->openMenu(structureNo, tab);
        gamer.run(1);
    }
    static int64_t gold() { return player().getGold(); }
};

TEST_F(MarketRoadTest, OffersWithdrawsAndBuys) {
    constexpr int ORE = 42;
    startWithAccount();
    for (const int structure : {STRUCTURE_AUCTION, STRUCTURE_POST})
        Settings::getInstance()->setBool(DescriptionLayer::getSettingKey(structure), true);
    gamer.post("/test/account", R"({"id": "garam", "gold": 9000000, "diamond": 20, "characters": [
        {"no": 905, "slotNo": 1, "name": "가람", "job": 1, "level": 10, "exp": 0, "fatigue": 50, "skillPoint": 1,
         "skills": {}, "talents": {}, "clearedDungeons": [], "bagSlots": 20,
         "items": [{"rNo": 501, "no": 42, "count": 10, "slotNo": 1}]}]})");
    ASSERT_NO_FATAL_FAILURE(returnToVillage("가람"));

    openBuilding(STRUCTURE_AUCTION, 3);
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
    EXPECT_TRUE(gamer.waitFor([this] { return countInBag(ORE) == 10; }));
    gamer.pressBackKey();
    gamer.run(1);

    openBuilding(STRUCTURE_AUCTION, 1);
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

}  // namespace
}  // namespace game

#include <gtest/gtest.h>

#include "core/ConfigManager.h"
#include "core/UserManager.h"
#include "fring/FringResultLayer.h"
#include "inventory/InvenLayer.h"
#include "lobby/WorldMap.h"
#include "road/Traveller.h"
#include "village/MenuLayer.h"
#include "village/StructureNo.h"
#include "village/VillageScene.h"

namespace game {
namespace {

// A fring's life, on the real server.
class FringRoadTest : public ::testing::Test, protected Traveller {
protected:
    enum Tab { TAB_ADVENTURES = 1, TAB_SUMMON, TAB_FEED };

    void hand(int rNo) {
        const auto find = [&]() -> Item* {
            auto* bag = player.find<InvenLayer>();
            return bag ? bag->getItemTable()->getItems().find(rNo) : nullptr;
        };
        ASSERT_TRUE(player.waitFor([&] { return find() != nullptr; }));
        player.run(0.5f);
        player.find<InvenLayer>()->handOver(find());
    }
    // Until it has told everything.
    void watch(const char* key, const char* picture) {
        ASSERT_TRUE(player.waitForTextKey(key)) << key;
        ASSERT_TRUE(player.waitForTextKey("0001"));
        player.run(2);
        player.saveScreenshot(picture);
        player.pressBackKey();
        ASSERT_TRUE(player.waitFor([this] { return !player.find<FringResultLayer>(); }));
    }
};

TEST_F(FringRoadTest, HatchesEatsAndExplores) {
    startWithAccount();
    player.post("/test/account", R"({"id": "garam", "gold": 5000, "diamond": 1000, "characters": [
        {"no": 905, "slotNo": 1, "name": "가람", "job": 1, "level": 10, "exp": 0, "fatigue": 50, "skillPoint": 1,
         "skills": {}, "talents": {}, "clearedDungeons": [], "bagSlots": 20, "unborn": 3,
         "items": [{"rNo": 801, "no": 48, "count": 1, "slotNo": 1}, {"rNo": 802, "no": 49, "count": 5, "slotNo": 2}]}]})");
    ASSERT_NO_FATAL_FAILURE(returnToVillage("가람"));

    MenuLayer* menu = VillageScene::find()->openMenu(STRUCTURE_FRING, TAB_SUMMON);
    ASSERT_NO_FATAL_FAILURE(hand(801));
    ASSERT_TRUE(player.waitForText("새싹이"));
    player.run(1);
    player.tap(menu->getLeft()->convertToStageSpace({96, 41}));
    confirm();
    ASSERT_NO_FATAL_FAILURE(watch("0910", "fring born"));
    EXPECT_EQ(UserManager::getInstance()->getGold(), 4800);

    menu->openTab(TAB_FEED);
    ASSERT_TRUE(player.waitForText("새싹이"));
    player.run(1);
    player.tapText("새싹이");
    ASSERT_NO_FATAL_FAILURE(hand(802));
    ASSERT_TRUE(player.waitForText("LV 3"));
    player.run(1);
    player.tap(menu->getLeft()->convertToStageSpace({96, 41}));
    confirm();
    ASSERT_NO_FATAL_FAILURE(watch("0911", "fring fed"));

    menu->openTab(TAB_ADVENTURES);
    ASSERT_TRUE(player.waitForText("새싹이"));
    player.find<WorldMap>()->showChapter(1);
    ASSERT_TRUE(player.waitForText("1. 햇살 들판"));
    player.run(2);
    player.tapText("1. 햇살 들판");
    ASSERT_TRUE(player.waitForTextKey("0881"));
    player.run(1);
    player.tapText("새싹이");
    ASSERT_NO_FATAL_FAILURE(press("0883"));
    confirm();
    ASSERT_NO_FATAL_FAILURE(press("0888"));
    confirm();
    ASSERT_NO_FATAL_FAILURE(press("0892"));
    // In its own chapter it always wins.
    ASSERT_TRUE(player.waitFor([this] {
        player.tap({240, 176});
        return player.findText(text("0913")) != nullptr;
    }));
    ASSERT_NO_FATAL_FAILURE(watch("0913", "fring home"));
    ASSERT_TRUE(player.waitForText("LV 4"));
    EXPECT_EQ(UserManager::getInstance()->getFringCompleteCnt(), 0);
    EXPECT_EQ(UserManager::getInstance()->getDiamond(), 970);
}

}  // namespace
}  // namespace game

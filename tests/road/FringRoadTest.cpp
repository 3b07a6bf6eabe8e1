/*
 * Takes one fring from hatching through feeding to an adventure and home again, on an account
 * prepared with the things this needs. The steps build on each other: what hatches is fed, and
 * what was fed is sent out. The same menu stays open throughout and only changes its tabs.
 */
#include <gtest/gtest.h>

#include "model/Player.h"
#include "model/StructureNo.h"
#include "road/Villager.h"
#include "village/MenuLayer.h"
#include "village/VillageScene.h"

namespace game {
namespace {

// A fring's life, on the real server.
class FringRoadTest : public ::testing::Test, protected Villager {
protected:
    // Counts from 1, as these values go straight to the menu as tab numbers.
    enum Tab { TAB_ADVENTURES = 1, TAB_SUMMON, TAB_FEED };
};

TEST_F(FringRoadTest, HatchesEatsAndExplores) {
    startOnOwnDevice();
    gamer.post("/test/account", R"({"id": "garam", "gold": 5000, "diamond": 1000, "characters": [
        {"no": 905, "slotNo": 1, "name": "가람", "job": 1, "level": 10, "exp": 0, "fatigue": 50, "skillPoint": 1,
         "skills": {}, "talents": {}, "clearedDungeons": [], "bagSlots": 20, "unborn": 3,
         "items": [{"rNo": 801, "no": 48, "count": 1, "slotNo": 1}, {"rNo": 802, "no": 49, "count": 5, "slotNo": 2}]}]})");
    ASSERT_NO_FATAL_FAILURE(returnToVillage("가람"));

    MenuLayer* menu = VillageScene::find()->openMenu(STRUCTURE_FRING, TAB_SUMMON);
    ASSERT_NO_FATAL_FAILURE(giveToFrings(48, "새싹이"));
    ASSERT_NO_FATAL_FAILURE(watchFring("0910", "fring born"));
    // Hatching has cost 200 of the 5000 gold.
    EXPECT_EQ(player().getGold(), 4800);

    menu->openTab(TAB_FEED);
    ASSERT_TRUE(gamer.waitForText("새싹이"));
    gamer.run(1);
    // Selects the fring that the food is then given to.
    gamer.tapText("새싹이");
    ASSERT_NO_FATAL_FAILURE(giveToFrings(49, "LV 3"));
    ASSERT_NO_FATAL_FAILURE(watchFring("0911", "fring fed"));

    menu->openTab(TAB_ADVENTURES);
    ASSERT_NO_FATAL_FAILURE(sendOut("새싹이"));
    ASSERT_NO_FATAL_FAILURE(fetchHome());
    ASSERT_TRUE(gamer.waitForText("LV 4"));
    EXPECT_EQ(player().getFringCompleteCount(), 0);
    // Of the 1000 diamonds, 30 were spent along the way.
    EXPECT_EQ(player().getDiamond(), 970);
}

}  // namespace
}  // namespace game

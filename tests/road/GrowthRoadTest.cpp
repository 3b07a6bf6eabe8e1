/*
 * Takes one character through the pages of the character menu: a skill and a talent are learned, a
 * badge is upgraded, and a reset then undoes the skill and the talent. The steps build on each
 * other, since the reset can only be seen to work if something was learned before.
 */
#include <gtest/gtest.h>

#include "engine/storage/Settings.h"
#include "growth/BadgeUpgradeLayer.h"
#include "model/Character.h"
#include "model/JobSkin.h"
#include "model/Me.h"
#include "model/Player.h"
#include "model/StructureNo.h"
#include "model/Talent.h"
#include "road/Villager.h"
#include "village/MenuLayer.h"
#include "village/VillageScene.h"

namespace game {
namespace {

// How a character grows, on the real server.
class GrowthRoadTest : public ::testing::Test, protected Villager {
protected:
    static const Character& me() { return *myCharacter(); }
};

TEST_F(GrowthRoadTest, LearnsWearsAndForgets) {
    startOnOwnDevice();
    gamer.post("/test/account", R"({"id": "garam", "gold": 100, "diamond": 1000, "characters": [
        {"no": 905, "slotNo": 1, "name": "가람", "job": 1, "level": 10, "exp": 0, "fatigue": 50, "skillPoint": 1,
         "skills": {}, "talents": {}, "clearedDungeons": [], "bagSlots": 20, "items": []}]})");
    ASSERT_NO_FATAL_FAILURE(returnToVillage("가람"));

    // The same menu serves all the tabs, so it has to stay open to the end; the back key after the
    // badge may close only what lies above it.
    MenuLayer* menu = VillageScene::find()->openMenu(STRUCTURE_CHARACTER, 2);
    ASSERT_NO_FATAL_FAILURE(learnSkill());

    menu->openTab(3);
    ASSERT_NO_FATAL_FAILURE(press("0049"));
    confirm();
    ASSERT_TRUE(gamer.waitFor([] { return me().getTalentList().front()->getNo() == 1; }));
    gamer.saveScreenshot("talent learned");

    menu->openTab(4);
    ASSERT_TRUE(gamer.waitForTextKey("0046"));
    gamer.run(1);
    gamer.saveScreenshot("skins");

    // Level 10 has earned two badges.
    menu->openTab(5);
    ASSERT_TRUE(gamer.waitForText("2 / 15"));
    gamer.run(1);
    gamer.tapText("새내기 모험가");
    ASSERT_NO_FATAL_FAILURE(press("0748"));
    confirm();
    ASSERT_TRUE(gamer.waitForText("LV 2"));
    gamer.saveScreenshot("badge upgraded");
    gamer.pressBackKey();

    menu->openTab(2);
    ASSERT_NO_FATAL_FAILURE(press("0844"));
    confirm();
    // The account began with a single skill point, so after the reset 1 is free again and 0 are
    // used.
    ASSERT_TRUE(gamer.waitFor([] { return me().getSkillPoint() == 1 && me().getUsedSkillPoint() == 0; }));
    EXPECT_LT(player().getDiamond(), 1000);
    EXPECT_EQ(me().getTalentList().front()->getNo(), Talent::EMPTY_SLOT);
}

}  // namespace
}  // namespace game

#include <gtest/gtest.h>

#include "core/ConfigManager.h"
#include "core/UserManager.h"
#include "engine/control/EditBox.h"
#include "engine/storage/Settings.h"
#include "guild/GuildPage.h"
#include "road/Traveller.h"
#include "toolkit/Alert.h"
#include "village/MenuLayer.h"
#include "village/StructureNo.h"
#include "village/VillageScene.h"

namespace game {
namespace {

// A lone player founds a guild on the real server, and leads those who come.
class GuildRoadTest : public ::testing::Test, protected Traveller {
protected:
    void openTab(int tab) {
        player.find<MenuLayer>()->openTab(tab);
        player.run(1);
    }
};

TEST_F(GuildRoadTest, FoundsAGuildAndLeadsIt) {
    startWithAccount();
    for (const char* guide : {"VillageGuide", "guildGuide"}) Settings::getInstance()->setBool(guide, true);
    player.post("/test/account", R"({"id": "garam", "gold": 12000, "characters": [
        {"no": 5001, "slotNo": 1, "name": "가람", "job": 1, "level": 10, "exp": 0, "fatigue": 50, "skillPoint": 1,
         "skills": {}, "talents": {}, "clearedDungeons": []}]})");
    ASSERT_NO_FATAL_FAILURE(returnToVillage("가람"));
    player.run(1);

    VillageScene::find()->openMenu(STRUCTURE_GUILD);
    player.run(1);
    player.tap(Vec2{369, 231});
    ASSERT_TRUE(player.waitForTextKey("0276"));
    player.type(findBox("0272"), "우리길드");
    player.tapTextKey("0276");
    player.run(1);
    player.saveScreenshot("guild founding");
    player.tap(Vec2{262, 50});
    ASSERT_NO_FATAL_FAILURE(confirm(Alert::BUTTON_1));
    ASSERT_TRUE(player.waitForText("우리길드"));
    EXPECT_EQ(UserManager::getInstance()->getGold(), 2000);
    player.run(1);
    player.saveScreenshot("guild founded");

    player.tapTextKey("0256");
    ASSERT_TRUE(player.waitForTextKey("0077"));
    player.tapTextKey("0077");
    player.run(1);
    player.saveScreenshot("guild recruiting");
    player.tapText("FREE!");
    ASSERT_NO_FATAL_FAILURE(confirm(Alert::BUTTON_1));
    player.pressBackKey();
    ASSERT_TRUE(player.waitFor([] { return UserManager::getInstance()->guildReqCount == 1; }, 40));
    openTab(2);
    ASSERT_TRUE(player.waitForTextKey("0228"));
    player.saveScreenshot("guild request");
    player.tapTextKey("0228");
    ASSERT_NO_FATAL_FAILURE(confirm(Alert::BUTTON_1));
    EXPECT_TRUE(player.waitForTextKey("0224"));

    openTab(1);
    ASSERT_TRUE(player.waitForText("members 2"));
    player.saveScreenshot("guild members");
}

}  // namespace
}  // namespace game

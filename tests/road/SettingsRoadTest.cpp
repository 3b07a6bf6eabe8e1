#include <gtest/gtest.h>

#include "core/WebPicture.h"
#include "engine/storage/Settings.h"
#include "model/Player.h"
#include "model/Structure.h"
#include "road/Traveller.h"
#include "title/CharacterSelectScene.h"
#include "toolkit/Alert.h"
#include "toolkit/ListView.h"
#include "village/MenuLayer.h"
#include "village/MenuPages.h"
#include "village/NoticeLayer.h"
#include "village/SystemLayer.h"
#include "village/VillageScene.h"

namespace game {
namespace {

// What a player sets, reads and builds in the village, against the real server.
class SettingsRoadTest : public ::testing::Test, protected Traveller {
protected:
    void goToVillage() {
        startWithAccount();
        player.post("/test/account", R"({"id": "garam", "gold": 2500, "recommender": 0, "characters": [
            {"no": 900, "slotNo": 1, "name": "가람", "job": 1, "level": 15, "exp": 0, "fatigue": 100, "skillPoint": 1,
             "skills": {}, "talents": {}, "clearedDungeons": [1]}]})");
        startFromTitle();
        logIn("secret99");
        chooseCharacter();
        waitForBuildings();
    }
    void chooseCharacter() {
        ASSERT_TRUE(waitForCharacters());
        player.tapText("가람");
        enterVillage();
        closeNotices();
    }
    void waitForBuildings() {
        ASSERT_TRUE(player.waitFor([] { return !player().getStructureList().empty(); }));
    }
    void openSettings() {
        player.tap(Vec2{460, 300});
        ASSERT_TRUE(player.waitFor([this] { return player.find<SystemLayer>() != nullptr; }));
    }
};

TEST_F(SettingsRoadTest, UpgradesABuildingForGold) {
    ASSERT_NO_FATAL_FAILURE(goToVillage());
    VillageScene::find()->openMenu(STRUCTURE_BLACKSMITH, 0);
    ASSERT_TRUE(player.waitForTextKey("0035"));
    player.run(1);
    player.tap(Vec2{290, 49});
    ASSERT_TRUE(player.waitForTextKey("0618"));
    player.tap(player.find<Alert>()->findChild<NinePatch>()->findChild(Alert::BUTTON_2));
    const auto& smithy = *player().getStructureList()[STRUCTURE_BLACKSMITH];
    ASSERT_TRUE(player.waitFor([&] { return smithy.getGrade() == 2; }));
    EXPECT_EQ(player().getGold(), 500);
    player.run(2);
    player.saveScreenshot("settings upgrade");
    EXPECT_FALSE(player.find<MenuLayer>());
}

TEST_F(SettingsRoadTest, LeadsToTheCharactersAndToTheOtherRegion) {
    ASSERT_NO_FATAL_FAILURE(goToVillage());
    openSettings();
    player.tapText("공지 사항");
    ASSERT_TRUE(player.waitFor([this] { return player.find<NoticeLayer>() != nullptr; }));
    ASSERT_TRUE(player.waitForText("모험가"));
    player.find<ListView>()->setContentOffset({});
    EXPECT_TRUE(player.waitFor([this] { return player.find<WebPicture>() && player.find<WebPicture>()->getFrame(); }));
    player.saveScreenshot("settings news");
    player.pressBackKey();

    player.run(1);
    player.tapTextKey("0127");
    player.run(1);
    player.tapTextKey("0823");
    ASSERT_TRUE(player.waitFor([this] { return player.find<CharacterSelectScene>() != nullptr; }));
    chooseCharacter();
    waitForBuildings();

    openSettings();
    player.tapTextKey("0798");
    player.run(1);
    player.tapTextKey("0003");
    region = "US-East";
    chooseServer();
    startFromTitle();
    logIn("secret99");
    chooseCharacter();
    ASSERT_TRUE(player.waitFor([] {
        const auto& buildings = player().getStructureList();
        return !buildings.empty() && buildings[STRUCTURE_BLACKSMITH]->getName() == "Smithy";
    }));
    openSettings();
    EXPECT_TRUE(player.findText("Share Code"));
    player.saveScreenshot("settings in the other language");
    player.tapText("Log Out");
    player.run(1);
    player.tapTextKey("0003");
    ASSERT_TRUE(waitForTitle());
    EXPECT_EQ(Settings::getInstance()->getInt("userNo"), 0);
}

}  // namespace
}  // namespace game

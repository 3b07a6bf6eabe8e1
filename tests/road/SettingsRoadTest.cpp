/*
 * Drives the game through the village as a player would and checks what the screens and the model
 * show afterwards. goToVillage prepares an account on the server, logs in and ends with the
 * buildings loaded; every test starts with it, and the later steps go on from the screen that the
 * previous step left. The helpers assert by themselves, so the tests wrap goToVillage to stop
 * where it failed.
 */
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
    // The character is put on the server before the login, since the character screen lists what
    // the server has by then. The buildings come last: the tests index the structure list, which
    // is empty until it is filled.
    void goToVillage() {
        startOnOwnDevice();
        gamer.post("/test/account", R"({"id": "garam", "gold": 2500, "recommender": 0, "characters": [
            {"no": 900, "slotNo": 1, "name": "가람", "job": 1, "level": 15, "exp": 0, "fatigue": 100, "skillPoint": 1,
             "skills": {}, "talents": {}, "clearedDungeons": [1]}]})");
        startFromTitle();
        logIn("secret99");
        chooseCharacter();
        waitForBuildings();
    }
    void chooseCharacter() {
        ASSERT_TRUE(waitForCharacters());
        gamer.tapText("가람");
        enterVillage();
        closeNotices();
    }
    void waitForBuildings() {
        ASSERT_TRUE(gamer.waitFor([] { return !player().getStructureList().empty(); }));
    }
    void openSettings() {
        gamer.tap(Vec2{460, 300});
        ASSERT_TRUE(gamer.waitFor([this] { return gamer.find<SystemLayer>() != nullptr; }));
    }
};

// The account starts with 2500 gold and must end with 500, so the step to grade 2 costs 2000.
TEST_F(SettingsRoadTest, UpgradesABuildingForGold) {
    ASSERT_NO_FATAL_FAILURE(goToVillage());
    VillageScene::find()->openMenu(STRUCTURE_BLACKSMITH, 0);
    ASSERT_TRUE(gamer.waitForTextKey("0035"));
    gamer.run(1);
    gamer.tap(Vec2{290, 49});
    ASSERT_TRUE(gamer.waitForTextKey("0618"));
    gamer.tap(gamer.find<Alert>()->findChild<NinePatch>()->findChild(Alert::BUTTON_2));
    const auto& smithy = *player().getStructureList()[STRUCTURE_BLACKSMITH];
    // The reference stays bound to the object in the list, so the wait sees the grade change only
    // if the model updates that object in place.
    ASSERT_TRUE(gamer.waitFor([&] { return smithy.getGrade() == 2; }));
    EXPECT_EQ(player().getGold(), 500);
    gamer.run(2);
    gamer.saveScreenshot("settings upgrade");
    EXPECT_FALSE(gamer.find<MenuLayer>());
}

TEST_F(SettingsRoadTest, LeadsToTheCharactersAndToTheOtherRegion) {
    ASSERT_NO_FATAL_FAILURE(goToVillage());
    openSettings();
    gamer.tapText("공지 사항");
    ASSERT_TRUE(gamer.waitFor([this] { return gamer.find<NoticeLayer>() != nullptr; }));
    ASSERT_TRUE(gamer.waitForText("모험가"));
    gamer.find<ListView>()->setContentOffset({});
    EXPECT_TRUE(gamer.waitFor([this] { return gamer.find<WebPicture>() && gamer.find<WebPicture>()->getFrame(); }));
    gamer.saveScreenshot("settings news");
    gamer.pressBackKey();

    gamer.run(1);
    gamer.tapTextKey("0127");
    gamer.run(1);
    gamer.tapTextKey("0823");
    ASSERT_TRUE(gamer.waitFor([this] { return gamer.find<CharacterSelectScene>() != nullptr; }));
    chooseCharacter();
    waitForBuildings();

    openSettings();
    gamer.tapTextKey("0798");
    gamer.run(1);
    gamer.tapTextKey("0003");
    // chooseServer looks for the text in region, so it must be changed first. The account then
    // logs in again on the new choice.
    region = "US-East";
    chooseServer();
    startFromTitle();
    logIn("secret99");
    chooseCharacter();
    // A filled list is not enough here: the name must be the English one, so buildings named in
    // Korean do not end the wait.
    ASSERT_TRUE(gamer.waitFor([] {
        const auto& buildings = player().getStructureList();
        return !buildings.empty() && buildings[STRUCTURE_BLACKSMITH]->getName() == "Smithy";
    }));
    openSettings();
    EXPECT_TRUE(gamer.findText("Share Code"));
    gamer.saveScreenshot("settings in the other language");
    gamer.tapText("Log Out");
    gamer.run(1);
    gamer.tapTextKey("0003");
    ASSERT_TRUE(waitForTitle());
    EXPECT_EQ(Settings::getInstance()->getInt("userNo"), 0);
}

}  // namespace
}  // namespace game

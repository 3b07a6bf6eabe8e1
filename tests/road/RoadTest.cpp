#include <gtest/gtest.h>

#include <unistd.h>

#include "core/ConfigManager.h"
#include "core/DataManager.h"
#include "core/UserManager.h"
#include "engine/control/EditBox.h"
#include "engine/storage/Settings.h"
#include "model/Character.h"
#include "road/Player.h"
#include "title/CharacterCreateLayer.h"
#include "title/CharacterSelectScene.h"
#include "title/LoginLayer.h"
#include "title/PrologueView.h"
#include "title/TitleScene.h"
#include "village/VillageScene.h"

namespace game {
namespace {

// From the first start to the village, as a person walks it.
class RoadTest : public ::testing::Test {
protected:
    RoadTest() : home(std::filesystem::temp_directory_path() / ("road-" + std::to_string(getpid()))), player(home) {}
    ~RoadTest() override { std::filesystem::remove_all(home); }

    EditBox* findBox(const char* placeholderKey) {
        EditBox* found = nullptr;
        Node* placeholder = player.findText(text(placeholderKey));
        for (Node* node = placeholder; node && !found; node = node->getParent()) found = dynamic_cast<EditBox*>(node);
        return found;
    }

    void chooseServer() {
        ASSERT_TRUE(player.waitForText("Korea"));
        player.saveScreenshot("1 server");
        player.tapText("Korea");
        player.tapTextKey("0001");
        ASSERT_TRUE(player.waitForTextKey("0004"));
        player.tapTextKey("0001");
    }

    // Reads the notices away and taps on the title until the login shows.
    void passTitle() {
        ASSERT_TRUE(player.waitFor([this] { return player.find<Alert>() != nullptr || player.findText(text("0023")) != nullptr; }));
        player.saveScreenshot("2 title");
        for (int i = 0; i < 5 && player.find<Alert>(); ++i) player.tapTextKey("0001");
        if (!player.find<LoginLayer>()) player.tap(Vec2{240, 200});
    }

    void registerAccount(const std::string& id) {
        ASSERT_TRUE(player.waitForTextKey("0753"));
        player.saveScreenshot("3 login");
        player.tapTextKey("0756");
        ASSERT_TRUE(player.waitForTextKey("0759"));
        player.saveScreenshot("4 terms");
        // Each box stands before its words.
        for (const Node* words : player.findTexts(text("0762")))
            player.tap(words->convertToStageSpace({-12, words->getHeight() / 2}));
        ASSERT_TRUE(player.waitForTextKey("0763"));
        player.type(findBox("0764"), id);
        player.type(findBox("0765"), id + "@example.com");
        player.type(findBox("0766"), "secret99");
        player.type(findBox("0767"), "secret99");
        player.saveScreenshot("5 register");
        player.tapTextKey("0001");
    }

    void createCharacter(const std::string& name) {
        ASSERT_TRUE(player.waitFor([this] { return player.find<CharacterSelectScene>() != nullptr; }, 60));
        ASSERT_TRUE(player.waitForTextKey("0400"));
        player.saveScreenshot("8 characters");
        player.tapTextKey("0400");
        ASSERT_TRUE(player.waitFor([this] { return player.find<CharacterCreateLayer>() != nullptr; }));
        player.saveScreenshot("9 create");
        player.type(findBox("0413"), name);
        player.tapTextKey("0001");
        ASSERT_TRUE(player.waitForText(name));
    }

    void enterVillage() {
        ASSERT_TRUE(player.waitForTextKey("0011"));
        player.saveScreenshot("10 selected");
        player.tapTextKey("0011");
        ASSERT_TRUE(player.waitFor([this] { return player.find<VillageScene>() != nullptr; }));
        player.saveScreenshot("11 village");
    }

    std::filesystem::path home;
    Player player;
};

TEST_F(RoadTest, LeadsToTheVillageAndRemembersTheWay) {
    player.launch();
    chooseServer();
    passTitle();
    registerAccount("garam");

    // The first visit fetches the pictures and tells the story meanwhile.
    ASSERT_TRUE(player.waitFor([this] { return player.find<PrologueView>() != nullptr; }));
    player.run(5);
    player.saveScreenshot("6 prologue");
    ASSERT_TRUE(player.waitForText("touch to continue", 90));
    player.saveScreenshot("7 continue");
    player.tap(Vec2{240, 60});
    createCharacter("가람");
    enterVillage();
    ASSERT_TRUE(UserManager::getInstance()->getCharacter());
    EXPECT_EQ(UserManager::getInstance()->getCharacter()->getName(), "가람");

    // The next day everything is here, and nobody asks who the player is.
    player.launch();
    passTitle();
    ASSERT_TRUE(player.waitForText("가람"));
    enterVillage();
}

}  // namespace
}  // namespace game

/*
 * Tests the layer that takes a player into the game, from the server's answer to "enterGame" up to
 * the village or a running battle. Each test starts with the layer on the stage and feeds it
 * answers or refusals. Whether the entry is over is read from the layer itself, which is gone from
 * the scene by then.
 */
#include "core/Texts.h"
#include "model/GameData.h"
#include "model/Player.h"
#include "network/NetworkManager.h"
#include "title/EnterGameLayer.h"

#include <pthread.h>

#include <algorithm>

#include "battle/scene/BattleScene.h"
#include "core/GameSetup.h"
#include "growth/BadgeAlertLayer.h"
#include "support/game/GameTest.h"
#include "toolkit/BackKey.h"

namespace game {
namespace {

constexpr const char* AFTER_BATTLE = R"({"userState": "FINBATTLE",
    "userCharacter": {"c_no": 5, "c_name": "one", "j_no": 1}})";

constexpr Vec2 SHARE{282, 114};

class EnterGameTest : public GameTest {
protected:
    void SetUp() override {
        GameTest::SetUp();
        setUpStage();
        // Without the downloads of a first entry.
        network()->setState(NetworkManager::RETURN_ROOM);
        show(EnterGameLayer::create());
    }
    // The battle that the player left is still running.
    static void receiveRunningBattle() {
        answer("enterGame", R"({"userState": "INBATTLE", "userCharacter": {"c_no": 5, "c_name": "one", "j_no": 1}})");
    }
    // Runs a frame before looking, so that a layer that has just been closed is gone.
    static bool isEntering() {
        step();
        return scene()->findChild<EnterGameLayer>() != nullptr;
    }
};

TEST_F(EnterGameTest, ShowsEachBadgeOfTheBattleBeforeTheVillage) {
    for (const int badge : {3, 7}) player().addBadgeNotice({badge, "badge"});
    answer("enterGame", AFTER_BATTLE);
    run(1);

    // Sharing the first badge brings up the second and keeps the layer; sharing the second ends
    // the entry. The room is left once for both.
    for (const bool isLast : {false, true}) {
        ASSERT_TRUE(scene()->findChild<EnterGameLayer>()->findChild<BadgeAlertLayer>());
        tap(SHARE);
        EXPECT_EQ(isEntering(), !isLast);
        run(0.5f);
    }
    const auto leavesRoom = [](const std::string& request) { return request.find("exitRoom") != std::string::npos; };
    EXPECT_EQ(std::count_if(sent.begin(), sent.end(), leavesRoom), 1) << "though both were shared";
}

TEST_F(EnterGameTest, GoesBackToABattleThatIsStillRunning) {
    receiveRunningBattle();
    EXPECT_TRUE(isEntering());
    EXPECT_EQ(lastKey(), "getStructureList");
    answer("getStructureList", R"({"structureList": []})");
    step();
    EXPECT_TRUE(scene()->findChild<BattleScene>());
}

TEST_F(EnterGameTest, CanBeLeftWhenTheServerRefusesTheWayBack) {
    receiveRunningBattle();
    // The refused request is the one for the buildings, which the way back to the battle waits
    // for.
    refuse("getStructureList", "closed");
    run(1);
    handleBackKey();
    EXPECT_FALSE(isEntering());
}

// A guest's login is all they have, and the refusal may have been a failure of the server.
TEST_F(EnterGameTest, KeepsTheLoginOfAGuest) {
    // The same refusal is tried on both kinds of login: the guest's token has to stay, the other
    // is dropped.
    for (const bool isGuest : {true, false}) {
        Settings::getInstance()->setBool("isGuest", isGuest);
        Settings::getInstance()->setText("st", "token");
        refuse("enterGame");
        EXPECT_EQ(Settings::getInstance()->getText("st"), isGuest ? "token" : "");
        closeAlerts();
    }
}

TEST_F(EnterGameTest, SaysWhenADownloadCannotStart) {
    // Removes the layer from SetUp(), so that the message can only come from the new one.
    scene()->removeAllChildren();
    pthread_attr_t usual;
    pthread_getattr_default_np(&usual);
    pthread_attr_t greedy = usual;
    // No thread gets that much memory.
    pthread_attr_setstacksize(&greedy, size_t{1} << 50);
    // The default applies to the whole process, so it is changed only while the layer is created
    // and shown, which is when the download tries to start its thread. It is put back before
    // further frames run, or later threads would fail too.
    pthread_setattr_default_np(&greedy);
    EnterGameLayer* entry = EnterGameLayer::create();
    entry->prepareChapterDownload(2, 1);
    show(entry);
    pthread_setattr_default_np(&usual);
    run(0.1f);
    EXPECT_TRUE(canRead(text("0524")));
}

}  // namespace
}  // namespace game

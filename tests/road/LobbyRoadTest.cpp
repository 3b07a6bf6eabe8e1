/*
 * Drives the game through a scripted player, from the village into the dungeon lobby and on to a
 * room, a battle or a friend's party. The helpers of the fixture build on one another: goToLobby()
 * starts with goToVillage(), and both openRoom() and searchForBattle() start with goToLobby(), so
 * a test calls just the furthest one it needs. Their assertions return only from the helper they
 * stand in, which is why callers wrap them in ASSERT_NO_FATAL_FAILURE. Each step waits for a text
 * or a layer before the next tap, because answers come from a server at their own pace.
 */
#include <gtest/gtest.h>

#include "battle/unit/BattleManager.h"
#include "engine/storage/Settings.h"
#include "lobby/DungeonLobbyLayer.h"
#include "lobby/InvitationLayer.h"
#include "lobby/RoomLayer.h"
#include "model/Player.h"
#include "model/StructureNo.h"
#include "network/NetworkManager.h"
#include "road/Traveller.h"
#include "toolkit/Alert.h"
#include "toolkit/DescriptionLayer.h"
#include "village/VillageScene.h"

namespace game {
namespace {

// From the village to a party, against the real server.
class LobbyRoadTest : public ::testing::Test, protected Traveller {
protected:
    // The name passed to returnToVillage() has to match the one character in the posted account.
    void goToVillage() {
        startOnOwnDevice();
        gamer.post("/test/account", R"({"id": "garam", "recommender": 0, "characters": [
            {"no": 900, "slotNo": 1, "name": "가람", "job": 1, "level": 9, "exp": 0, "fatigue": 100, "skillPoint": 1,
             "skills": {}, "talents": {}, "clearedDungeons": [1]}]})");
        returnToVillage("가람");
    }
    void goToLobby() {
        ASSERT_NO_FATAL_FAILURE(goToVillage());
        VillageScene::find()->goToStructure(STRUCTURE_DUNGEON);
        ASSERT_TRUE(gamer.waitForText("1채널"));
        gamer.run(1);
        gamer.tapText("1채널");
        ASSERT_TRUE(gamer.waitForTextKey("0832"));
        // The description can cover the lobby, so the helper goes on until no DescriptionLayer is
        // left; a tap of the callers would otherwise land on it.
        goOnUntil([this] { return !gamer.find<DescriptionLayer>(); });
        gamer.run(1);
    }
    void openRoom() {
        ASSERT_NO_FATAL_FAILURE(goToLobby());
        gamer.tapTextKey("0042");
        gamer.run(1);
        ASSERT_NO_FATAL_FAILURE(chooseDungeon("LV 2 "));
        gamer.tap(Vec2{312, 93});
        ASSERT_TRUE(gamer.waitFor([this] { return gamer.find<RoomLayer>() != nullptr; }));
    }
    // Returns with the battle entered and a hero of the player's own in it. No RoomLayer is waited
    // for on this way.
    void searchForBattle() {
        ASSERT_NO_FATAL_FAILURE(goToLobby());
        ASSERT_NO_FATAL_FAILURE(chooseDungeon("LV 2 "));
        gamer.tapTextKey("0832");
        gamer.run(1);
        // As after a return to the game.
        NetworkManager::getInstance()->setReopens(true);
        confirm();
        ASSERT_NO_FATAL_FAILURE(enterBattle());
        EXPECT_TRUE(battleData()->getMyHero());
    }
    // One step on the way into the friend's room. Where it leads is there at the next look.
    void followInvitation() {
        // While a request is under way nothing is tapped; the next look decides again.
        if (NetworkManager::getInstance()->isLoading()) return;
        // The order matters: an open alert is answered first, then an open invitation is accepted,
        // and only with neither on screen is the spot for waiting invitations tapped. Otherwise
        // the tap would go to something that lies underneath.
        if (gamer.find<Alert>()) {
            confirm();
        } else if (gamer.find<InvitationLayer>()) {
            gamer.saveScreenshot("lobby invitation");
            gamer.tapTextKey("0399");
        } else if (!player().getInvitations().empty()) {
            gamer.tap(Vec2{460, 38});
        }
    }
};

TEST_F(LobbyRoadTest, IsOfferedAPackageForWhatTheStoreAsks) {
    ASSERT_NO_FATAL_FAILURE(goToVillage());
    VillageScene::find()->goToStructure(STRUCTURE_DUNGEON);
    ASSERT_TRUE(gamer.waitForText("1채널"));
    gamer.pressBackKey();
    ASSERT_TRUE(gamer.waitForTextKey("0679"));
    EXPECT_TRUE(gamer.waitForText("₩"));
    gamer.saveScreenshot("lobby offer");
}

TEST_F(LobbyRoadTest, MakesARoomAndComesBackToTheLobby) {
    ASSERT_NO_FATAL_FAILURE(openRoom());
    gamer.run(1);
    EXPECT_FALSE(gamer.find<DungeonLobbyLayer>());
    gamer.saveScreenshot("lobby room");
    gamer.pressBackKey();
    gamer.run(1);
    // The question may or may not come, so its absence is no failure; what counts is that the
    // lobby is found below.
    if (const Alert* question = gamer.find<Alert>())
        gamer.tap(question->findChild<NinePatch>()->findChild(Alert::BUTTON_2));
    EXPECT_TRUE(gamer.waitFor([this] { return gamer.find<DungeonLobbyLayer>() != nullptr; }));
    gamer.run(1);
    gamer.saveScreenshot("lobby again");
}

TEST_F(LobbyRoadTest, StandsInTheSameRoomAfterTheBattle) {
    ASSERT_NO_FATAL_FAILURE(openRoom());
    ASSERT_TRUE(gamer.waitForTextKey("0361"));
    gamer.run(1);
    gamer.tapTextKey("0361");
    ASSERT_NO_FATAL_FAILURE(enterBattle());
    gamer.run(1);
    gamer.tap(Vec2{240, 293});
    ASSERT_TRUE(gamer.waitForTextKey("0604"));
    gamer.run(1);
    gamer.tapTextKey("0604");
    ASSERT_TRUE(gamer.waitForTextKey("0360"));
    gamer.run(1);
    gamer.tapTextKey("0001");
    ASSERT_TRUE(gamer.waitFor([this] { return gamer.find<RoomLayer>() != nullptr; }));
    // The same text key that started the battle has to be back, so the room can start another one.
    EXPECT_TRUE(gamer.waitForTextKey("0361"));
    gamer.saveScreenshot("lobby room after battle");
}

TEST_F(LobbyRoadTest, FightsWithoutARoom) {
    ASSERT_NO_FATAL_FAILURE(searchForBattle());
}

TEST_F(LobbyRoadTest, SearchesOnWhenTheConnectionBreaks) {
    // Set before the search begins, so that the connection drops on the quickEnterRoom request.
    // The battle must still be reached, which the reopening switched on in searchForBattle()
    // allows.
    gamer.breakServer(R"({"on": "quickEnterRoom", "drop": true})");
    ASSERT_NO_FATAL_FAILURE(searchForBattle());
}

TEST_F(LobbyRoadTest, JoinsAFriendWhoInvites) {
    ASSERT_NO_FATAL_FAILURE(goToVillage());
    // Held in a local until the test ends, not dropped as a temporary at the end of this
    // statement.
    const auto friendsGame = letFriendInvite();
    // The condition acts as well as looks: each poll takes one step towards the room and then
    // checks whether it has been reached. Alerts and the invitation may thus come at any poll.
    ASSERT_TRUE(gamer.waitFor([this] {
        followInvitation();
        return gamer.find<RoomLayer>() != nullptr;
    }));
    EXPECT_TRUE(gamer.waitForText("다솜"));
    EXPECT_TRUE(player().getInvitations().empty());
    gamer.saveScreenshot("lobby friend");
}

}  // namespace
}  // namespace game

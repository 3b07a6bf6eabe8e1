#include <gtest/gtest.h>

#include "battle/unit/BattleManager.h"
#include "engine/storage/Settings.h"
#include "lobby/DungeonLobbyLayer.h"
#include "lobby/InvitationLayer.h"
#include "lobby/RoomLayer.h"
#include "model/Player.h"
#include "network/NetworkManager.h"
#include "road/Traveller.h"
#include "toolkit/Alert.h"
#include "toolkit/DescriptionLayer.h"
#include "village/StructureNo.h"
#include "village/VillageScene.h"

namespace game {
namespace {

// Makes a room and asks somebody into it: the server's port, and the number of the account and of the character. An
// invitation lasts half a minute, which a busy machine may well take to read it: they ask again and again.
constexpr const char* FRIEND = R"(
    const [, folder, port, inviteUserNo, inviteCNo] = process.argv;
    const { Client } = await import(`${folder}/support/client.js`);
    const client = new Client({ port });
    const ask = (sKey, params) => client.request('dungeonLobby', sKey, { cNo, channelNo: 1, ...params });
    await client.enter('dasom');
    const created = { slotNo: 1, cName: '다솜', jNo: 2 };
    const cNo = (await client.request('characterSelect', 'createCharacter', created)).character.c_no;
    await client.request('village', 'enterVillage', { cNo });
    await ask('enterDungeonLobby');
    const place = { difficulty: 'NORMAL', chapter: 1, dNo: 1 };
    const { roomNo } = await ask('createRoom', { roomName: '어서 와요', lockState: 0, ...place });
    await ask('enterRoom', { roomNo });
    const guest = { inviteUserNo: Number(inviteUserNo), inviteCNo: Number(inviteCNo), slotNo: 1 };
    const invite = () => ask('inviteCharacter', { roomNo, ...guest });
    console.log((await invite()).result);
    setInterval(invite, 1000);)";

// From the village to a party, against the real server.
class LobbyRoadTest : public ::testing::Test, protected Traveller {
protected:
    void goToVillage() {
        startWithAccount();
        player.post("/test/account", R"({"id": "garam", "recommender": 0, "characters": [
            {"no": 900, "slotNo": 1, "name": "가람", "job": 1, "level": 9, "exp": 0, "fatigue": 100, "skillPoint": 1,
             "skills": {}, "talents": {}, "clearedDungeons": [1]}]})");
        returnToVillage("가람");
    }
    void goToLobby() {
        ASSERT_NO_FATAL_FAILURE(goToVillage());
        VillageScene::find()->gotoStructure(STRUCTURE_DUNGEON);
        ASSERT_TRUE(player.waitForText("1채널"));
        player.run(1);
        player.tapText("1채널");
        ASSERT_TRUE(player.waitForTextKey("0832"));
        goOnUntil([this] { return !player.find<DescriptionLayer>(); });
        player.run(1);
    }
    void openRoom() {
        ASSERT_NO_FATAL_FAILURE(goToLobby());
        player.tapTextKey("0042");
        player.run(1);
        ASSERT_NO_FATAL_FAILURE(chooseDungeon("LV 2 "));
        player.tap(Vec2{312, 93});
        ASSERT_TRUE(player.waitFor([this] { return player.find<RoomLayer>() != nullptr; }));
    }
    // One step on the way into the friend's room. Where it leads is there at the next look.
    void followInvitation() {
        if (NetworkManager::getInstance()->isLoading()) return;
        if (player.find<Alert>()) {
            confirm();
        } else if (player.find<InvitationLayer>()) {
            player.saveScreenshot("lobby invitation");
            player.tapTextKey("0399");
        } else if (!player().getInviteList().empty()) {
            player.tap(Vec2{460, 38});
        }
    }
};

TEST_F(LobbyRoadTest, MakesARoomAndComesBackToTheLobby) {
    ASSERT_NO_FATAL_FAILURE(openRoom());
    player.run(1);
    EXPECT_FALSE(player.find<DungeonLobbyLayer>());
    player.saveScreenshot("lobby room");
    player.pressBackKey();
    player.run(1);
    if (const Alert* question = player.find<Alert>())
        player.tap(question->findChild<NinePatch>()->findChild(Alert::BUTTON_2));
    EXPECT_TRUE(player.waitFor([this] { return player.find<DungeonLobbyLayer>() != nullptr; }));
    player.run(1);
    player.saveScreenshot("lobby again");
}

TEST_F(LobbyRoadTest, StandsInTheSameRoomAfterTheBattle) {
    ASSERT_NO_FATAL_FAILURE(openRoom());
    ASSERT_TRUE(player.waitForTextKey("0361"));
    player.run(1);
    player.tapTextKey("0361");
    ASSERT_NO_FATAL_FAILURE(enterBattle());
    player.run(1);
    player.tap(Vec2{240, 293});
    ASSERT_TRUE(player.waitForTextKey("0604"));
    player.run(1);
    player.tapTextKey("0604");
    ASSERT_TRUE(player.waitForTextKey("0360"));
    player.run(1);
    player.tapTextKey("0001");
    ASSERT_TRUE(player.waitFor([this] { return player.find<RoomLayer>() != nullptr; }));
    EXPECT_TRUE(player.waitForTextKey("0361"));
    player.saveScreenshot("lobby room after battle");
}

TEST_F(LobbyRoadTest, FightsWithoutARoom) {
    ASSERT_NO_FATAL_FAILURE(goToLobby());
    ASSERT_NO_FATAL_FAILURE(chooseDungeon("LV 2 "));
    player.tapTextKey("0832");
    player.run(1);
    confirm();
    ASSERT_NO_FATAL_FAILURE(enterBattle());
    EXPECT_TRUE(battleData()->getMyCharacter());
}

TEST_F(LobbyRoadTest, JoinsAFriendWhoInvites) {
    ASSERT_NO_FATAL_FAILURE(goToVillage());
    const std::string ports = player.getPorts();
    engine::ChildProcess friendsGame({"node", "--input-type=module", "-e", FRIEND, engine::getProjectPath("server"),
                                      ports.substr(0, ports.find(',')),
                                      std::to_string(Settings::getInstance()->getInt("userNo")), "900"});
    EXPECT_EQ(friendsGame.readLine(), "1");
    ASSERT_TRUE(player.waitFor([this] {
        followInvitation();
        return player.find<RoomLayer>() != nullptr;
    }));
    EXPECT_TRUE(player.waitForText("다솜"));
    EXPECT_TRUE(player().getInviteList().empty());
    player.saveScreenshot("lobby friend");
}

}  // namespace
}  // namespace game

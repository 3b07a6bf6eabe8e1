/*
 * Tests the lobby in which a player picks a channel, sees its rooms and enters or creates one. No
 * real server takes part: each test reads the requests the lobby sent and plays the answers,
 * refusals and announcements itself. Entering a room and closing the lobby are separate outcomes,
 * recorded by two callbacks. Much of it concerns order: double taps, answers that arrive after the
 * player has turned away, and requests whose answer was lost.
 */
#include "core/Texts.h"
#include "lobby/DungeonLobbyLayer.h"
#include "model/GameData.h"
#include "model/Player.h"

#include <optional>

#include "engine/control/EditBox.h"
#include "lobby/EditRoomNameLayer.h"
#include "lobby/LobbyFixture.h"
#include "support/FindText.h"

namespace game {
namespace {

// Writes one room as the server describes it. A room holds 5 people, so passing 5 makes it full.
// The name goes in as it is, so it must not contain quotes or backslashes.
std::string describeRoom(int no, const std::string& name, int dungeonNo = 1, int people = 2,
                         const char* state = "STANBY") {
    return R"({"roomNo": )" + std::to_string(no) + R"(, "roomName": ")" + name + R"(", "roomState": ")" + state +
           R"(", "dNo": )" + std::to_string(dungeonNo) + R"(, "userCnt": )" + std::to_string(people) +
           R"(, "maxUserCnt": 5})";
}

class DungeonLobbyTest : public LobbyTest {
protected:
    // Channel 0 opens the lobby at the choice of channels. With another number it asks to enter
    // that channel at once, and the answer is played here so that the test starts among the rooms.
    void visit(int channelNo) {
        lobby = open(DungeonLobbyLayer::create({.channelNo = channelNo,
                                                .enterRoom = [this](const RoomInfo& info) { entered = info; },
                                                .closed = [this] { ++closed; }}));
        if (channelNo > 0) answer("enterDungeonLobby", R"({"channelNo": )" + std::to_string(channelNo) + "}");
    }
    // Takes descriptions joined by commas. An empty text stands for a channel without rooms.
    static void list(const std::string& rooms) { answer("getRoomInfoList", R"({"roomInfoList": [)" + rooms + "]}"); }
    // From the top of the list.
    float heightOf(const std::string& words) const { return centreOf(findText(scene(), words)).y; }
    // Taps the room's row at the height of its name, so the name must be on the screen and stand
    // there only once.
    void enter(const std::string& name) const {
        tap(Vec2{215, heightOf(name)});
        run(0.5f);
    }

    RefPtr<DungeonLobbyLayer> lobby;
    // Set only when the lobby hands a room over, so it stays empty after a refusal or a late
    // answer.
    std::optional<RoomInfo> entered;
    int closed = 0;
};

TEST_F(DungeonLobbyTest, TakesOneChannelAtATime) {
    visit(0);
    EXPECT_EQ(lastKey(), "getChannelInfoList");
    answer("getChannelInfoList", R"({"channelInfoList": [{"channelNo": 5, "channelState": "SMOOTH"},
        {"channelNo": 1, "channelState": "COMPLEX"}, {"channelNo": 99}]})");
    // Drops the request for the channels, so that the count below covers only the presses.
    sent.clear();
    press("One");
    press("One");
    // The second press came before the first was answered, so it sends nothing.
    EXPECT_EQ(sent.size(), 1u);
    EXPECT_EQ(lastRequest()["channelNo"].asInt(), 1);
    refuse("enterDungeonLobby", "Full.");
    EXPECT_TRUE(canRead("Full."));
    press(text("0001"));
    press("One");
    // The refusal has freed the lobby for another try once its notice is closed.
    EXPECT_EQ(sent.size(), 2u);
    answer("enterDungeonLobby", R"({"channelNo": 1})");
    EXPECT_EQ(lastKey(), "getRoomInfoList");
    EXPECT_FALSE(canRead(text("0386")));
}

TEST_F(DungeonLobbyTest, FindsTheChannelsWhenTheRoomsOwnIsClosed) {
    lobby = open(DungeonLobbyLayer::create({.channelNo = 1, .closed = [this] { ++closed; }}));
    refuse("enterDungeonLobby", "Closed.");
    EXPECT_TRUE(canRead(text("0386")));
    sent.clear();
    lobby->resume();
    // After the refusal the lobby has fallen back to the list of channels, so resuming has no
    // channel to enter again.
    EXPECT_TRUE(sent.empty()) << "it tried the closed one again";
}

TEST_F(DungeonLobbyTest, ShowsFirstWhereThePlayerCanGo) {
    visit(1);
    list(describeRoom(1, "fighting", 1, 2, "INBATTLE") + "," + describeRoom(2, "open") + "," +
         describeRoom(3, "full", 1, 5) + "," + describeRoom(4, "second"));
    // A greater height is nearer the top. Rooms that can be entered come first and keep the
    // server's order, then those in battle, then the full ones.
    EXPECT_GT(heightOf("open"), heightOf("second"));
    EXPECT_GT(heightOf("second"), heightOf("fighting"));
    EXPECT_GT(heightOf("fighting"), heightOf("full"));
}

TEST_F(DungeonLobbyTest, SaysWhyARoomIsClosedToThePlayer) {
    struct Case {
        std::string room;
        const char* told;
    };
    // Room 77 is closed to this player alone, so the list looks ordinary and the refusal comes
    // from the player's own data.
    player().addClosedRoom(77);
    visit(1);
    for (const auto& [room, told] : {Case{describeRoom(77, "it"), "0715"}, Case{describeRoom(2, "it", 1, 5), "0713"},
                                     Case{describeRoom(2, "it", 1, 2, "INBATTLE"), "0713"},
                                     Case{describeRoom(2, "it", 4), "0350"}, Case{describeRoom(2, "it", 3), "0351"},
                                     Case{describeRoom(2, "it", 5), "0352"}, Case{describeRoom(2, "it", 99), "0349"}}) {
        list(room);
        sent.clear();
        enter("it");
        EXPECT_TRUE(wasTold(told)) << told;
        // The lobby decides this from what it already knows and does not trouble the server.
        EXPECT_TRUE(sent.empty());
    }
}

TEST_F(DungeonLobbyTest, HandsTheRoomOverThatTheServerOpens) {
    visit(1);
    list(describeRoom(2, "mine") + "," + describeRoom(3, "other"));
    enter("mine");
    EXPECT_EQ(lastRequest()["roomNo"].asInt(), 2);
    refuse("enterRoom", "Gone.");
    // A refusal without a description takes the room off the list.
    EXPECT_FALSE(canRead("mine"));
    press(text("0001"));
    enter("other");
    // A refusal that brings a description replaces the room's entry, so the new name appears while
    // the player stays in the lobby.
    refuse("enterRoom", "Full.", R"({"roomInfo": )" + describeRoom(3, "renamed", 1, 5) + "}");
    EXPECT_TRUE(canRead("renamed"));
    EXPECT_FALSE(entered);
    answer("enterRoom", R"({"roomInfo": )" + describeRoom(3, "renamed") + "}");
    ASSERT_TRUE(entered);
    EXPECT_EQ(entered->dungeon->getNo(), 1);
    EXPECT_FALSE(lobby->getParent());
    // Going into a room takes the lobby off the scene without calling closed, since that callback
    // stands for turning back.
    EXPECT_EQ(closed, 0);
}

TEST_F(DungeonLobbyTest, RefreshesOnceInThreeSeconds) {
    visit(1);
    list("");
    sent.clear();
    const Vec2 refresh{65, 50};
    tap(refresh);
    run(0.5f);
    // Half a second after the first tap this one sends nothing and only shows a notice.
    tap(refresh);
    EXPECT_EQ(sent.size(), 1u);
    EXPECT_TRUE(wasTold("0147"));
    list("");
    tap(refresh);
    EXPECT_EQ(sent.size(), 2u);
}

TEST_F(DungeonLobbyTest, KeepsNobodyInside) {
    visit(1);
    list("");
    handleBackKey();
    EXPECT_EQ(lastKey(), "exitDungeonLobby");
    // Even a refusal to leave closes the lobby, so the player cannot be held there.
    refuse("exitDungeonLobby");
    EXPECT_EQ(closed, 1);

    // Also who turns round before the server has opened it.
    lobby = open(DungeonLobbyLayer::create({.channelNo = 1, .closed = [this] { ++closed; }}));
    // The request to enter is still unanswered here, and leaving must be told to the server all
    // the same. The count goes on from the first lobby, so it ends at 2.
    handleBackKey();
    EXPECT_EQ(lastKey(), "exitDungeonLobby");
    answer("exitDungeonLobby");
    EXPECT_EQ(closed, 2);
}

// --- A room of one's own ---

TEST_F(DungeonLobbyTest, MakesARoomAndGoesIn) {
    visit(1);
    list("");
    press(text("0042"));
    // No dungeon has been remembered yet, so the room cannot be made.
    press(text("0043"));
    EXPECT_TRUE(wasTold("0396"));
    lobby->removeFromParent();

    // Must be remembered before the visit, as the lobby takes its dungeon when it opens. The
    // change to dungeon 1 further down comes too late, and the room is still made for dungeon 2.
    DungeonChoice{"NORMAL", 2, 2}.remember();
    visit(1);
    list("");
    DungeonChoice{"NORMAL", 1, 1}.remember();  // the dungeon beside the list counts
    press(text("0042"));
    run(1);
    tap(Vec2{362, 199});  // the lock
    // Opens the edit box on the room's name. The name already in it is deleted first, so that only
    // the typed digits count.
    tap(Vec2{200, 198});
    while (!EditBox::getOpenBox()->getText().empty()) EditBox::getOpenBox()->deleteBackward();
    EditBox::getOpenBox()->insertText("012345678901234567890123456789");
    press(text("0043"));
    EXPECT_EQ(lastKey(), "createRoom");
    // 30 characters were typed, and 27 of them are kept.
    EXPECT_EQ(lastRequest()["roomName"].asText(), "012345678901234567890123456");
    EXPECT_EQ(lastRequest()["dNo"].asInt(), 2);
    EXPECT_EQ(lastRequest()["lockState"].asInt(), 1);
    answer("createRoom", R"({"roomNo": 12})");
    // The answer brings only a number, so the lobby itself goes on to ask for entry to that room.
    EXPECT_EQ(lastKey(), "enterRoom");
    EXPECT_EQ(lastRequest()["roomNo"].asInt(), 12);
}

TEST_F(DungeonLobbyTest, GoesIntoTheNewRoomThoughItsPageIsClosed) {
    DungeonChoice{"NORMAL", 2, 2}.remember();
    visit(1);
    list("");
    press(text("0042"));
    press(text("0043"));
    ASSERT_EQ(lastKey(), "createRoom");
    // Closes the page for the new room while the request is under way. The lobby beneath stays and
    // has to take up the answer.
    handleBackKey();
    answer("createRoom", R"({"roomNo": 12})");
    EXPECT_EQ(lastKey(), "enterRoom");
    answer("enterRoom", R"({"roomInfo": )" + describeRoom(12, "mine") + "}");
    EXPECT_TRUE(entered);
}

TEST_F(DungeonLobbyTest, TakesNobodyAnywhereWhoIsLeaving) {
    DungeonChoice{"NORMAL", 2, 2}.remember();
    visit(1);
    list("");
    press("- 10");  // what it costs, on the button
    confirm();
    ASSERT_EQ(lastKey(), "quickEnterRoom");
    handleBackKey();
    sent.clear();
    // Long enough for a search that was still alive to ask again.
    run(3);
    EXPECT_TRUE(sent.empty()) << "the search went on";
    // Kept for comparison: if the message about the battle were followed, another scene would take
    // this one's place.
    const RefPtr<Scene> village = scene();
    push("checkBattleStartCount", R"({"type": "quick", "isGoBattle": 1})");
    // From here on the answers belong to requests made before leaving, or to none. They must
    // neither ask for a room nor hand one over.
    answer("createRoom", R"({"roomNo": 12})");
    EXPECT_EQ(countSent("enterRoom"), 0u);
    answer("enterRoom", R"({"roomInfo": )" + describeRoom(12, "mine") + "}");
    EXPECT_FALSE(entered);
    EXPECT_EQ(scene(), village);

    sent.clear();
    lobby->resume();
    // The request to leave was never answered, so resuming sends it again. Only its answer closes
    // the lobby.
    EXPECT_EQ(lastKey(), "exitDungeonLobby") << "the answer was lost";
    answer("exitDungeonLobby");
    EXPECT_EQ(closed, 1);
}

TEST_F(DungeonLobbyTest, AsksForMaterialAtTheAltar) {
    player().altarMaterials = 0;
    // Clears the dungeons that come before, so that the material is the only thing in the way.
    me->setJsonData(JsonDocument::parse(R"({"d_1": 1, "d_2": 1, "d_3": 1, "d_4": 1, "d_5": 1, "d_6": 1})"));
    visit(4);
    list("");
    press(text("0042"));
    press(text("0043"));
    EXPECT_TRUE(wasTold("0395"));
    player().altarMaterials = 1;
    // The page stayed open after the refusal, so the same button works as soon as there is
    // material.
    press(text("0043"));
    EXPECT_EQ(lastKey(), "createRoom");
}

TEST_F(DungeonLobbyTest, FollowsTheChallengeOfTheDay) {
    // Has to be set before the visit, because the first request for rooms already names the
    // dungeon of the day.
    gameData().getGameConfig().todayChallengeDungeon = makeDungeon(1, 1);
    visit(5);
    EXPECT_EQ(lastRequest()["dNo"].asInt(), 1);
    announce("changeTodayChallenge", R"({
        "gameConfig": {"todayChallenge": {"d_no": 2, "d_name": "Dungeon 2", "d_chapter": 2, "d_difficulty": "NORMAL"}}})");
    EXPECT_EQ(lastKey(), "getRoomInfoList");
    EXPECT_EQ(lastRequest()["dNo"].asInt(), 2);
    announce("changeTodayChallenge", R"({
        "gameConfig": {"todayChallenge": {"d_no": 1, "d_chapter": 1, "d_difficulty": "NORMAL"}}})");
    // The second change follows the first at once. The notice about refreshing too soon is meant
    // for the player's own taps and must not appear here.
    EXPECT_FALSE(wasTold("0147")) << "nobody has touched anything";
}

TEST_F(DungeonLobbyTest, TidiesTheNewNameOfARoom) {
    std::string name;
    open(EditRoomNameLayer::create([&name](const std::string& typed) { name = typed; }, "Stay"));
    EXPECT_TRUE(canRead("Stay"));
    tap(Vec2{270, 167});
    ASSERT_TRUE(EditBox::getOpenBox());
    // Sets the text directly, line feed included, and the name handed over has lost it.
    EditBox::getOpenBox()->setText("Come\non");
    press(text("0384"));
    EXPECT_EQ(name, "Comeon");
}

}  // namespace
}  // namespace game

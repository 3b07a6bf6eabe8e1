/*
 * Checks the room screen, then the arena's entry and room, by touching fixed points and reading
 * texts. open() builds the layer, answers its first requests and clears the log, so a test sees
 * only the requests that follow. Later answers are given by hand, which lets a test look at the
 * screen while a request is still waiting. ArenaTest reuses the points and member(), but creates
 * its own layers.
 */
#include "core/Texts.h"
#include "lobby/RoomLayer.h"
#include "model/GameData.h"
#include "model/Player.h"

#include <string>

#include "engine/base/Clock.h"
#include "growth/CharacterPopup.h"
#include "lobby/ArenaEntryLayer.h"
#include "lobby/ArenaRoomLayer.h"
#include "model/Character.h"
#include "network/DungeonLobbyRequests.h"
#include "support/FindText.h"
#include "support/game/EmptyScreenTest.h"
#include "toolkit/Alert.h"
#include "toolkit/BackKey.h"

namespace game {
namespace {

// A room as the player sees and touches it.
class RoomLayerTest : public EmptyScreenTest {
protected:
    static constexpr int MY_NO = 1001;
    static constexpr Vec2 STATE{213, 234};  // beside the first place; the next ones are a pitch lower
    static constexpr Vec2 PLATE{130, 234};
    static constexpr Vec2 FACE{67, 234};
    // Places count from 0 downwards, so the state of place 2 is at y = 234 - 2 * 42.5 = 149.
    static constexpr Vec2 PITCH{0, -42.5f};
    static constexpr Vec2 ADVERTISE{49, 277};
    static constexpr Vec2 QUICK{238, 277};

    void SetUp() override {
        EmptyScreenTest::SetUp();
        setLevel(30);
        gameData().setDungeons({Dungeon::create(
            JsonDocument::parse(R"({"d_no": 3, "d_name": "Cave", "d_difficulty": "HERO", "d_chapter": 1})"))});
    }
    void TearDown() override {
        EmptyScreenTest::TearDown();
        gameData().setDungeons({});
    }

    static void setLevel(int level) {
        Character* me = Character::create();
        me->setNo(MY_NO);
        me->setLevel(level);
        player().setCharacter(me);
    }

    // The owner takes place 0 and the other person place 1, so the player's own card is at FACE
    // for an owner and at FACE + PITCH for a guest. Place 2 is empty and unlocked. A test may open
    // a second room; closed then goes on counting.
    void open(bool isOwner) {
        room = RoomLayer::create(
            {.room = {.channelNo = 1, .roomNo = 7, .roomName = "Heroes", .dungeon = gameData().findDungeon(3)},
             .closed = [this] { ++closed; }});
        root->addChild(room);
        run(1);
        answer("getFavList", R"({"type": 1, "favList": [{"c_no": 5}]})");
        answer("getUserAndSlotInfoList", std::string(R"({"userList": [)") + member(MY_NO, isOwner ? 0 : 1, isOwner) +
                                             "," + member(5, isOwner ? 1 : 0, !isOwner) +
                                             R"(], "slotInfoList": [{"slotNo": 2, "lockState": 0}]})");
        sent.clear();
    }
    // Owners are always ready.
    static std::string member(int no, int place, bool isOwner) {
        return R"({"cNo": )" + std::to_string(no) + R"(, "userNo": )" + std::to_string(no) + R"(, "slotNo": )" +
               std::to_string(place) + R"(, "cName": "someone", )" +
               (isOwner ? R"("state": "READY", "owner": 1})" : R"("state": "STANBY", "owner": 0})");
    }

    RefPtr<RoomLayer> room;
    int closed = 0;
};

TEST_F(RoomLayerTest, LetsTheOwnerRunTheRoom) {
    open(true);
    EXPECT_TRUE(canRead(text("notReady"))) << "whom the owner waits for";
    tap(STATE + PITCH * 2);
    EXPECT_EQ(lastKey(), "editSlotLockState");
    // The lock request is still unanswered, so this tap only brings a notice. The answer below
    // frees the screen for the next request.
    tap(QUICK);
    EXPECT_TRUE(canRead(text("0147"))) << "one request at a time";
    answer("editSlotLockState", R"({"slotInfoList": [{"slotNo": 2, "lockState": 1}]})");
    tap(QUICK);
    EXPECT_EQ(lastKey(), "updateQuickEnter");
    answer("updateQuickEnter", R"({"isQuick": 1})");
    EXPECT_TRUE(canRead(text("0840")));

    // What can be done with a member comes out from under their card.
    tap(FACE + PITCH);
    run(0.5f);
    ASSERT_TRUE(canRead(text("0365")));
    tap(findText(room, text("0365")));
    confirm();
    EXPECT_EQ(lastKey(), "throwOutOtherUser");
    EXPECT_EQ(lastRequest()["throwOutUserNo"].asInt(), 5);
    tap({440, 150});
    run(0.5f);
    EXPECT_FALSE(canRead(text("0365")));
}

TEST_F(RoomLayerTest, LeavesOthersOnlyWhatIsTheirs) {
    open(false);
    EXPECT_FALSE(canRead(text("notReady"))) << "one's own button says what to do";
    // These are the owner's state, then the state and plate of the empty place. The guest's own
    // state is in place 1, and touching that one does send a request.
    for (const Vec2 point : {STATE, STATE + PITCH * 2, PLATE + PITCH * 2}) tap(point);
    EXPECT_TRUE(sent.empty());
    tap(ADVERTISE);
    EXPECT_TRUE(canRead(text("0839")));
    tap(STATE + PITCH);
    EXPECT_EQ(lastKey(), "inputReadyBtn");
}

TEST_F(RoomLayerTest, PostsItsAdvertisementNowAndThen) {
    open(true);
    tap(ADVERTISE);
    confirm();
    EXPECT_EQ(lastRequest()["msgType"].asText(), "NORMAL_SYSTEM_ADVERTISE");
    tap(ADVERTISE);
    EXPECT_TRUE(canRead(text("0627", 180)));
    // The notice above gave the whole wait of 180 seconds. Once they have passed, the button asks
    // for confirmation again.
    run(180);
    tap(ADVERTISE);
    run(0.5f);
    EXPECT_TRUE(root->findChild<Alert>());
}

TEST_F(RoomLayerTest, AsksBeforeThePlayerLeaves) {
    open(true);
    handleBackKey();
    press(Alert::BUTTON_1);
    EXPECT_TRUE(sent.empty());
    handleBackKey();
    confirm();
    EXPECT_EQ(lastKey(), "exitRoom");
    answer("exitRoom", R"({"leftRoom": 7})");
    EXPECT_EQ(closed, 1);
    EXPECT_FALSE(room->getParent());
}

// Thrown out while somebody's character or a question is open.
TEST_F(RoomLayerTest, TakesAllThatIsOpenOverItAway) {
    open(false);
    tap(FACE);
    run(0.5f);
    // The button lies under the opened card, 10 to the left of the face and 38 below it. The
    // player is a guest here, so place 0 holds the owner, number 5.
    tap(FACE + Vec2{-10, -38});
    EXPECT_EQ(lastRequest()["cNo"].asInt(), 5);
    ASSERT_TRUE(root->findChild<CharacterPopup>());
    answer("exitRoom", R"({"leftRoom": 7})");
    EXPECT_FALSE(root->findChild<CharacterPopup>());

    open(false);
    handleBackKey();
    ASSERT_TRUE(root->findChild<Alert>());
    answer("exitRoom", R"({"leftRoom": 7})");
    EXPECT_FALSE(root->findChild<Alert>());
}

TEST_F(RoomLayerTest, KeepsTheGearOfThoseWhoAreReady) {
    // Opens the player's own character and tells whether notice 0849 is shown. The pauses give the
    // card and then the popup time to open.
    const auto lookAtMyself = [this](Vec2 face) {
        tap(face);
        run(0.5f);
        tap(face + Vec2{-10, -38});
        run(0.5f);
        return canRead(text("0849"));
    };
    // member() reports an owner as READY too, so that state alone must not hold the gear back.
    open(true);
    EXPECT_FALSE(lookAtMyself(FACE)) << "the owner may change";
    room->removeFromParent();
    open(false);
    answer("inputReadyBtn", R"({"userInfo": {"cNo": 1001, "slotNo": 1, "state": "READY"}})");
    EXPECT_TRUE(lookAtMyself(FACE + PITCH));
}

TEST_F(RoomLayerTest, AsksForAllItShowsWhenTheConnectionIsBack) {
    open(false);
    room->resume();
    EXPECT_EQ(countSent("getFavList"), 1u);
    EXPECT_GE(countSent("getUserAndSlotInfoList"), 1u);
    // A refused exit has to close the room as an accepted one does, or the player would be stuck
    // in it.
    refuse("exitRoom", "There is no such room.");
    EXPECT_EQ(closed, 1) << "nobody stays in a room that is gone";
}

TEST_F(RoomLayerTest, TellsWhateverFails) {
    open(false);
    refuse("chatMsg", "Not so loud.");
    EXPECT_TRUE(canRead("Not so loud."));
}

TEST_F(RoomLayerTest, RestsWhileTheBattleBegins) {
    open(true);
    answer("inputStartBattleBtn", R"({"count": 3})");
    // Counting down makes the owner's side send a request of its own. Clearing the log here leaves
    // only what the touches below might send.
    sent.clear();
    for (const Vec2 point : {STATE, STATE + PITCH * 2, PLATE + PITCH * 2}) tap(point);
    handleBackKey();
    run(0.5f);
    EXPECT_TRUE(sent.empty());
    EXPECT_FALSE(root->findChild<Alert>());
    // The server ends a start when somebody is lost.
    room->resume();
    tap(STATE + PITCH * 2);
    EXPECT_EQ(lastKey(), "editSlotLockState");
}

// --- The arena ---

class ArenaTest : public RoomLayerTest {
protected:
    // Opens the entry, answers its question about tickets and touches 0821. The log is cleared
    // just before the touch, so what it holds afterwards came from there. Take the old entry away
    // before calling this again.
    void openEntry(int level, int tickets) {
        setLevel(level);
        entry = ArenaEntryLayer::create({.enterRoom = [this](const RoomInfo& info) { entered = info; }});
        root->addChild(entry);
        run(1);
        EXPECT_EQ(lastKey(), "checkArenaTicket");
        answer("checkArenaTicket", R"({"arenaTicket": )" + std::to_string(tickets) + "}");
        sent.clear();
        tap(findText(entry, text("0821")));
    }

    RefPtr<ArenaEntryLayer> entry;
    RoomInfo entered;
};

TEST_F(ArenaTest, TakesThoseOfLevel30WithATicket) {
    // Each condition fails alone: level 29 is too low even with 5 tickets, and level 30 doesn't
    // help with 0 tickets.
    openEntry(29, 5);
    EXPECT_TRUE(canRead(text("0814")));
    entry->removeFromParent();
    openEntry(30, 0);
    EXPECT_TRUE(canRead(text("ArenaNoTicket")));
    entry->removeFromParent();
    EXPECT_TRUE(sent.empty());

    openEntry(30, 7);
    EXPECT_TRUE(findText(entry, "x 7"));
    EXPECT_EQ(lastRequest()["isArena"].asInt(), 1);
    // An ordinary party's request crosses the arena's. Both answers have the same key and carry no
    // isArena, so the entry must leave room 5 alone, take room 8 and mark it as an arena itself.
    request::enterRoom(1, 5);
    answer("enterRoom", R"({"roomInfo": {"roomNo": 5, "dNo": 3}})");
    EXPECT_TRUE(entry->getParent()) << "that is a party's";
    answer("enterRoom", R"({"roomInfo": {"roomNo": 8, "dNo": 3}})");
    EXPECT_EQ(entered.roomNo, 8);
    EXPECT_TRUE(entered.isArena);
    EXPECT_FALSE(entry->getParent());
}

TEST_F(ArenaTest, SeatsATeam) {
    root->addChild(ArenaRoomLayer::create({.room = {.roomNo = 8}}));
    run(1);
    EXPECT_EQ(lastKey(), "getUserAndSlotInfoList");
    answer("getUserAndSlotInfoList", R"({"userList": [)" + member(MY_NO, 0, true) + "]}");
    EXPECT_TRUE(canRead("AI"));
    sent.clear();
    tap(STATE + PITCH);
    EXPECT_TRUE(sent.empty()) << "no locks";
    // The plate of an empty place still leads to inviting, although its state does nothing.
    tap(PLATE + PITCH);
    EXPECT_EQ(lastKey(), "getFavList") << "whom to invite";
}

}  // namespace
}  // namespace game

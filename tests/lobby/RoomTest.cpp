/*
 * Tests a room's state and the start of a battle without a screen. Room keeps the places, locks,
 * invitations and owner; BattleStart is built on it and leads from the owner's request through the
 * count to the battle. hear() hands a server message to both, and the tests read the outcome from
 * the room, the callback counters and the log of requests. sentKeys() also empties that log, so
 * two checks in a row see different requests.
 */
#include "lobby/Room.h"
#include "model/GameData.h"
#include "model/Player.h"

#include <limits>
#include <map>
#include <string>
#include <vector>

#include "lobby/BattleStart.h"
#include "model/Character.h"
#include "support/game/EmptyScreenTest.h"

namespace game {
namespace {

constexpr int MY_NO = 1001;

// Describes a person as the server does, in standby even if they own the room. more follows a
// comma, so it must hold at least one JSON member, and it replaces the default fatigue of 50.
std::string describe(int characterNo, int place, bool isOwner = false, const std::string& more = R"("fatigue": 50)") {
    return R"({"cNo": )" + std::to_string(characterNo) + R"(, "cName": "someone", "cLv": 12, "state": "STANBY", )" +
           R"("slotNo": )" + std::to_string(place) + R"(, "owner": )" + (isOwner ? "1, " : "0, ") + more + "}";
}

// A room without any screen, and what it has told.
class RoomTest : public EmptyScreenTest {
protected:
    void SetUp() override {
        EmptyScreenTest::SetUp();
        gameData().setDungeons({Dungeon::create(
            JsonDocument::parse(R"({"d_no": 3, "d_name": "Cave", "d_difficulty": "NORMAL", "d_chapter": 1,
                                    "d_reqFatigue": 10})"))});
        Character* me = Character::create();
        me->setNo(MY_NO);
        player().setCharacter(me);
        open({.channelNo = 1, .roomNo = 7, .roomName = "Heroes", .dungeon = gameData().findDungeon(3)});
    }
    void TearDown() override {
        EmptyScreenTest::TearDown();
        gameData().setDungeons({});
    }

    // When a test opens another room, room and start point to the new pair, while the counters go
    // on.
    void open(const RoomInfo& info) {
        room = Room::create(info, {.placeChanged = [this](int place) { changed.push_back(place); },
                                   .roomChanged = [this] { ++roomChanges; },
                                   .quickEntrySet = [](bool) {},
                                   .left = [this] { ++exits; }});
        start = BattleStart::create(
            room, {.changed = [] {}, .committed = [this] { ++commitments; }, .begins = [this] { ++battles; }});
        root->addChild(room);
        root->addChild(start);
        sent.clear();
    }

    // changed is emptied first, so afterwards it names just the places this message touched. The
    // room hears the message before the start does, so the start finds the room already up to
    // date.
    void hear(const std::string& json) {
        const ServerMessage message(json);
        changed.clear();
        room->receive(message);
        start->receive(message);
    }
    // Seats these people in a room with places 0 to 4, of which only place 2 is locked, and drops
    // the requests this caused.
    void seat(const std::string& people) {
        hear(makeAnswer("getUserAndSlotInfoList", R"({"userList": [)" + people + R"(], "slotInfoList": [
            {"slotNo": 0, "lockState": 0}, {"slotNo": 1, "lockState": 0}, {"slotNo": 2, "lockState": 1},
            {"slotNo": 3, "lockState": 0}, {"slotNo": 4, "lockState": 0}]})"));
        sent.clear();
    }
    void invite(int characterNo, int place, int count, int maxCount = 11) {
        hear(makePush("inviteOfOtherUser", R"({"maxCount": )" + std::to_string(maxCount) +
                                               R"(, "inviteCountList": [{"c_no": )" + std::to_string(characterNo) +
                                               R"(, "slot_no": )" + std::to_string(place) + R"(, "count": )" +
                                               std::to_string(count) + "}]}"));
    }
    using Requests = std::vector<std::string>;

    Room* room = nullptr;
    BattleStart* start = nullptr;
    std::vector<int> changed;
    int roomChanges = 0;
    int exits = 0;
    int commitments = 0;
    int battles = 0;
};

TEST_F(RoomTest, KnowsWhoSitsWhere) {
    hear(makePush("enterRoomOfOtherUser", R"({"userInfo": )" + describe(5, 1) + "}"));
    EXPECT_FALSE(room->findMember(1)) << "before the server has told who is there";

    // Places 5 and -1 lie outside the room, and the people sent there must not disturb the rest.
    seat(describe(MY_NO, 0, true) + "," + describe(5, 1) + "," + describe(6, 5) + "," + describe(7, -1));
    EXPECT_TRUE(room->isMine());
    EXPECT_EQ(room->findMember(1)->character->getNo(), 5);
    EXPECT_EQ(room->getPlace(2).isLocked, true);

    hear(makePush("enterRoomOfOtherUser", R"({"userInfo": )" + describe(8, 3) + "}"));
    EXPECT_EQ(changed, std::vector{3});
    hear(makePush("exitRoomOfOtherUser", R"({"userInfo": {"cNo": 5}})"));
    EXPECT_FALSE(room->findMember(1));
    // The second farewell finds nobody, so it changes no place and asks for nothing.
    hear(makePush("exitRoomOfOtherUser", R"({"userInfo": {"cNo": 5}})"));
    EXPECT_TRUE(changed.empty());
    EXPECT_TRUE(sent.empty());

    hear(makeAnswer("exitRoom", R"({"leftRoom": 7})"));
    EXPECT_EQ(exits, 1);
    // The two negations cancel out: room 7 has to count as closed for the player now.
    EXPECT_FALSE(!player().isClosed(7));
}

TEST_F(RoomTest, FindsANewOwnerWhenTheirsLeaves) {
    seat(describe(5, 0, true) + "," + describe(MY_NO, 1));
    invite(9, 2, 10);
    EXPECT_TRUE(room->getPlace(2).invitation);
    room->toggleLock(3);
    EXPECT_TRUE(sent.empty()) << "others don't touch the locks";

    // This message doesn't name the next owner, so the room asks for the whole list again. The new
    // list makes the player the owner and clears the invitation from before.
    hear(makePush("exitRoomOfOtherUser", R"({"userInfo": {"cNo": 5}})"));
    EXPECT_EQ(sentKeys(), Requests{"getUserAndSlotInfoList"});
    seat(describe(MY_NO, 1, true));
    EXPECT_TRUE(room->isMine());
    EXPECT_FALSE(room->getPlace(2).invitation);

    room->toggleLock(2);
    // toggleLock() asks for the opposite of the present state: 0 for the locked place 2, 1 for the
    // open place 3. The default of -1 keeps a missing lockState from passing for 0.
    EXPECT_EQ(lastRequest()["lockState"].asInt(-1), 0);
    room->toggleLock(3);
    EXPECT_EQ(lastRequest()["lockState"].asInt(-1), 1);
    hear(makeAnswer("editSlotLockState", R"({"slotInfoList": [{"slotNo": 3, "lockState": 1}, {"slotNo": 9}]})"));
    EXPECT_EQ(room->getPlace(3).isLocked, true);
}

TEST_F(RoomTest, LetsNobodyFlickerBetweenReadyAndNot) {
    seat(describe(5, 0, true) + "," + describe(MY_NO, 1));
    EXPECT_TRUE(room->toggleReady());
    hear(makeAnswer("inputReadyBtn", R"({"userInfo": {"cNo": 5, "slotNo": 1, "state": "READY"}})"));
    EXPECT_EQ(room->findMe()->state, MemberState::Standby) << "somebody else in this place";
    hear(makeAnswer("inputReadyBtn", R"({"userInfo": {"cNo": 1001, "slotNo": 1, "state": "READY"}})"));
    EXPECT_EQ(room->findMe()->state, MemberState::Ready);
    // A second change right after the first is held back; 1.1 seconds later it goes through.
    EXPECT_FALSE(room->toggleReady());
    run(1.1f);
    EXPECT_TRUE(room->toggleReady());
}

TEST_F(RoomTest, CountsWhileGuestsAreAwaited) {
    seat(describe(MY_NO, 0, true));
    hear(makeAnswer("inviteCharacter"));
    EXPECT_EQ(sentKeys(), Requests{"inviteCount"});
    hear(makeAnswer("inviteCount", R"({"inviteCountList": [{}]})"));
    EXPECT_TRUE(room->isAwaitingGuests());
    // Only one question goes out in all this time, since it has no answer yet. resume() stops
    // waiting for that answer, and the next question follows about a second later.
    run(3.5f);
    EXPECT_EQ(sentKeys(), Requests{"inviteCount"}) << "one at a time";
    room->resume();
    run(1.1f);
    EXPECT_EQ(sentKeys(), (Requests{"getUserAndSlotInfoList", "inviteCount"})) << "the answer was lost";

    start->request();
    EXPECT_TRUE(sent.empty()) << "not without the guests";

    invite(9, 2, 4);
    EXPECT_EQ(changed, std::vector{2});
    // The value fits (4 - 1) / (11 - 3) = 3 / 8. A maximum of 3 would then make the divisor 0, and
    // the smallest int would overflow in the subtraction, so both have to give 0.
    EXPECT_FLOAT_EQ(room->getPlace(2).invitation->getShare(), 3.0f / 8);
    invite(9, 2, 1, 3);
    EXPECT_EQ(room->getPlace(2).invitation->getShare(), 0) << "a time that can't be divided";
    invite(9, 2, 4, std::numeric_limits<int>::min());
    EXPECT_EQ(room->getPlace(2).invitation->getShare(), 0);
    // A count list replaces the one before. This one names only place 7, which doesn't exist, so
    // place 2 loses its invitation.
    invite(9, 7, 4);
    EXPECT_FALSE(room->getPlace(2).invitation);

    invite(9, 2, 4);
    hear(makePush("enterRoomOfOtherUser", R"({"userInfo": )" + describe(9, 2) + "}"));
    EXPECT_FALSE(room->isAwaitingGuests());
    // seat() left place 2 locked, and the guest's arrival there makes the owner's side send a
    // request about the lock.
    EXPECT_EQ(sentKeys(), Requests{"editSlotLockState"});
}

TEST_F(RoomTest, KeepsTheDungeonThatItCantFind) {
    seat(describe(MY_NO, 0, true));
    hear(makeAnswer("editDungeonInRoom", R"({"dNo": 99, "difficulty": "NORMAL", "chapter": 1})"));
    // Dungeon 3 is known, but as NORMAL, so the number alone isn't enough to find it.
    hear(makeAnswer("editDungeonInRoom", R"({"dNo": 3, "difficulty": "HERO", "chapter": 1})"));
    ASSERT_TRUE(room->getDungeon());
    EXPECT_EQ(room->getDungeon()->getName(), "Cave");
    hear(makeAnswer("editRoomName", R"({"roomName": "Dragons"})"));
    EXPECT_EQ(room->getInfo().roomName, "Dragons");
}

// --- The way into the battle ---

TEST_F(RoomTest, GoesIntoTheBattleTogether) {
    seat(describe(MY_NO, 0, true) + "," + describe(5, 1));
    start->request();
    start->request();
    EXPECT_EQ(sentKeys(), Requests{"inputStartBattleBtn"});
    hear(makeAnswer("inputStartBattleBtn", R"({"count": 4})"));
    EXPECT_EQ(commitments, 1);
    EXPECT_EQ(sentKeys(), Requests{"checkBattleStartCount"});

    hear(makeAnswer("checkBattleStartCount", R"({"count": 2, "isGoBattle": 0})"));
    EXPECT_TRUE(sent.empty());
    // The count from the answer, 2, goes into the next question about a second later. isGoBattle 1
    // ends the counting and begins the battle.
    run(1.1f);
    EXPECT_EQ(lastRequest()["count"].asInt(), 2);
    hear(makeAnswer("checkBattleStartCount", R"({"count": 0, "isGoBattle": 1})"));
    EXPECT_EQ(battles, 1);
}

TEST_F(RoomTest, KeepsThoseBackWhoMayNotGo) {
    // The dungeon takes 10 fatigue and the guest has 9. The 1 added below makes exactly 10, which
    // is enough.
    seat(describe(MY_NO, 0, true) + "," + describe(5, 1, false, R"("fatigue": 9)"));
    start->request();
    EXPECT_TRUE(sent.empty()) << "too tired";
    hear(makeAnswer("changeFatigue", R"({"cNo": 5, "addFatigue": 1})"));
    start->request();
    EXPECT_EQ(sentKeys(), Requests{"inputStartBattleBtn"});
}

// Whatever ends it, the players get their room back.
TEST_F(RoomTest, GivesTheRoomBackWhenNobodyStarts) {
    const std::map<std::string, std::function<void()>> ends = {
        {"refused", [&] { hear(makeRefusal("checkBattleStartCount", "no")); }},
        {"silence", [&] { run(16); }},
        {"the owner vanishes", [&] { hear(makePush("exitRoomOfOtherUser", R"({"userInfo": {"cNo": 5}})")); }},
    };
    // Each round seats everyone anew, so that it doesn't depend on how the last one ended.
    for (const auto& [name, end] : ends) {
        seat(describe(5, 0, true) + "," + describe(MY_NO, 1));
        hear(makeAnswer("inputStartBattleBtn", R"({"count": 3})"));
        EXPECT_TRUE(start->isUnderWay()) << name;
        EXPECT_TRUE(sent.empty()) << "the owner alone begins to count";
        end();
        EXPECT_FALSE(start->isUnderWay()) << name;
    }
}

TEST_F(RoomTest, SeatsAnArenaTeam) {
    open({.channelNo = 6, .roomNo = 8, .isArena = true});
    EXPECT_EQ(room->getPlaceCount(), 3);
    // With 3 places, 0 to 2, character 6 in place 3 lies beyond the last. This list also comes
    // without a slotInfoList, and the team must still be seated.
    hear(makeAnswer("getUserAndSlotInfoList", R"({"userList": [)" + describe(5, 0, true) + "," + describe(MY_NO, 1) +
                                                  "," + describe(6, 3) + "]}"));
    EXPECT_TRUE(room->toggleReady());
    EXPECT_FALSE(room->toggleReady());
    // Empties the log of the ready request, so the check below sees only what the owner's exit
    // causes.
    sentKeys();
    hear(makePush("exitRoomOfOtherUser", R"({"userInfo": {"cNo": 5}})"));
    EXPECT_EQ(sentKeys(), Requests{"getUserAndSlotInfoList"});
}

}  // namespace
}  // namespace game

/*
 * Plays both ends of an invitation on the screen: one popup picks someone for a free place, the
 * other lists invitations received. The tests open a popup, feed it server answers as JSON, and
 * check the texts shown, the requests sent or the closed counter, which the closed callback
 * raises.
 */
#include "core/Texts.h"
#include "lobby/InvitationLayer.h"

#include <optional>

#include "lobby/InviteLayer.h"
#include "lobby/LobbyFixture.h"

namespace game {
namespace {

class InvitationTest : public LobbyTest {
protected:
    static void answerList(int type, const std::string& people) {
        // people goes in as raw JSON objects. The popup asks for type 2, so an answer of type 3
        // must leave it unchanged.
        answer("getFavList", R"({"type": )" + std::to_string(type) + R"(, "favList": [)" + people + "]}");
    }

    int closed = 0;
};

TEST_F(InvitationTest, AsksWhoIsFreeIntoThePlace) {
    open(InviteLayer::create({.channelNo = 1, .roomNo = 7, .slotNo = 3, .closed = [this] { ++closed; }}));
    EXPECT_EQ(lastRequest()["type"].asInt(), 2);
    answerList(3, R"({"c_no": 9, "c_name": "member"})");
    EXPECT_FALSE(canRead("member"));
    answerList(2, R"({"c_no": 5, "c_name": "away", "is_online": 0, "access_time": "an hour ago"},
                     {"c_no": 6, "c_name": "busy", "is_online": 1, "roomNo": 8})");
    // Neither can be invited, one being offline and the other already in room 8, so the match has
    // to be a longer text than the button's.
    EXPECT_NE(*getShownText(findText(scene(), text("0381"))), text("0381")) << "only the heading begins so";
    EXPECT_TRUE(canRead(text("0637", "an hour ago")));
    sent.clear();
    press(text("0380"));
    EXPECT_TRUE(sent.empty());
    // A roomNo of 0 means no room, which makes this person free. The numbers differ so that the
    // check below proves c_no, 6, is sent and not u_no, 60.
    answerList(2, R"({"c_no": 6, "u_no": 60, "c_name": "free", "is_online": 1, "roomNo": 0})");
    press(text("0381"));
    EXPECT_EQ(lastRequest()["inviteCNo"].asInt(), 6);
    EXPECT_EQ(lastRequest()["slotNo"].asInt(), 3);
    answer("inviteCharacter");
    EXPECT_EQ(closed, 1);
}

TEST_F(InvitationTest, GivesWayToWhoeverTakesThePlace) {
    open(InviteLayer::create({.closed = [this] { ++closed; }}));
    answer("enterRoomOfOtherUser");
    EXPECT_EQ(closed, 1);
    EXPECT_TRUE(canRead(text("0382")));
}

TEST_F(InvitationTest, ForgetsWhatHasRunOut) {
    open(InvitationLayer::create({.closed = [this] { ++closed; }}));
    answer("getInviteList", R"({"inviteList": [{"c_no": 5, "c_name": "slow", "roomNo": 8},
                                             {"c_no": 6, "c_name": "patient", "roomNo": 9}]})");
    // Invitations run out by room number, and the popup closes with the last of them.
    answer("inviteTimeOut", R"({"roomNo": 8})");
    EXPECT_FALSE(canRead("slow"));
    EXPECT_TRUE(canRead("patient"));
    answer("inviteTimeOut", R"({"roomNo": 9})");
    EXPECT_EQ(closed, 1);
}

TEST_F(InvitationTest, TellsWhereAPartyGoesAndLeadsThere) {
    std::optional<RoomInfo> entered;
    // This reference keeps the popup alive after it leaves the scene, so getParent() can still be
    // asked.
    RefPtr<InvitationLayer> popup =
        open(InvitationLayer::create({.enterRoom = [&entered](const RoomInfo& room) { entered = room; }}));
    answer("getInviteList", R"({"inviteList": [
        {"c_no": 5, "c_name": "first", "channelNo": 1, "roomNo": 8, "difficulty": "NORMAL", "chapter": 2, "d_no": 2,
         "userCnt": 2, "maxUserCnt": 5},
        {"c_no": 6, "c_name": "last", "channelNo": 2, "roomNo": 9, "difficulty": "HERO", "chapter": 9, "d_no": 99,
         "userCnt": 5, "maxUserCnt": 5}]})");
    EXPECT_GT(centreOf(findText(scene(), "last")).y, centreOf(findText(scene(), "first")).y);

    const Vec2 face = centreOf(findText(scene(), "first")) - Vec2{35, 5};
    tap(face);
    run(0.5f);
    EXPECT_TRUE(canRead(text("0570", "Dungeon 2")));
    tap(face);
    run(0.5f);
    EXPECT_FALSE(canRead(text("0570", "Dungeon 2")));

    sent.clear();
    // Touching the button in the same row only asks; enterRoom goes out after confirm().
    tap(Vec2{309, centreOf(findText(scene(), "first")).y - 5});
    run(0.5f);
    EXPECT_TRUE(sent.empty());
    confirm();
    EXPECT_EQ(lastKey(), "enterRoom");
    EXPECT_EQ(lastRequest()["roomNo"].asInt(), 8);
    answer("enterRoom", R"({"roomInfo": {"channelNo": 1, "roomNo": 8, "dNo": 2, "isArena": 1}})");
    ASSERT_TRUE(entered);
    EXPECT_TRUE(entered->isArena);
    EXPECT_FALSE(popup->getParent());
}

TEST_F(InvitationTest, ShowsWhereTheLastPartyGoes) {
    open(InvitationLayer::create({}));
    std::string hosts;
    for (const char* no : {"5", "4", "3", "2", "1"})
        hosts += std::string(hosts.empty() ? "" : ", ") + R"({"c_name": "host )" + no + R"(", "d_no": )" + no +
                 R"(, "roomNo": )" + no + "}";
    answer("getInviteList", R"({"inviteList": [)" + hosts + "]}");
    constexpr float LIST_END = 41;
    // Later entries stand higher, so host 5, sent first, has the lowest row, with its face near y
    // = 41 + 15 = 56. What opens there must still end up above the list's end.
    tap(Vec2{centreOf(findText(scene(), "host 5")).x - 35, LIST_END + 15});
    run(0.5f);
    EXPECT_GT(centreOf(findText(scene(), text("0570", "Dungeon 5"))).y, LIST_END);
}

}  // namespace
}  // namespace game

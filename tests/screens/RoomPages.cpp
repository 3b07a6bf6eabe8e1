/*
 * Defines the gallery pages of the party room and the arena room, each bringing one screen into a
 * given state and stopping there. openRoom and openArenaRoom enter the village, open the layer,
 * let it run for 0.1 seconds and then feed it the server replies written out as constants. The
 * pages vary the channel and the members, and some add a further reply or a tap. The replies
 * follow the opening of the layer, since it is the open screen that they fill.
 */
#include <string>

#include "lobby/ArenaRoomLayer.h"
#include "lobby/PartyRoad.h"
#include "lobby/RoomLayer.h"
#include "model/GameData.h"
#include "screens/Gallery.h"
#include "village/VillageScene.h"

namespace game {
namespace {

constexpr int NORMAL_CHANNEL = 1;
constexpr int ALTAR_CHANNEL = 4;
constexpr int CHALLENGE_CHANNEL = 5;

// Character 1003 is the favourite and 1004 the one on the black list. Both are in OTHERS, in slots
// 2 and 3, so a room filled with OTHERS holds one of each. The two lists name the character by
// different keys.
constexpr const char* FAVORITES = R"({"type": 1,
    "favList": [{"c_no": 1003}], "blackList": [{"black_cNo": 1004}]})";

constexpr const char* OWNER = R"({"userNo": 1, "cNo": 5, "cName": "Garam", "cLv": 12, "fatigue": 83, "jNo": 1,
    "jobSkin": 1, "owner": 1, "state": "READY", "slotNo": 0, "c_arenaTicket": 4})";
// A bare run of objects without brackets, because it is joined to OWNER with a comma and
// tellMembers puts the brackets around the whole.
constexpr const char* OTHERS = R"(
    {"userNo": 2, "cNo": 1002, "cName": "Moonlight", "cLv": 31, "fatigue": 120, "jNo": 2, "jobSkin": 2,
     "state": "READY", "slotNo": 1, "c_arenaTicket": 5, "gNo": 3,
     "gEmblem": {"shape": 2, "pattern": 3, "frame": 1, "sigil": 7,
      "pColor": {"r": 60, "g": 90, "b": 200}, "fColor": {"r": 230, "g": 190, "b": 70},
      "sColor": {"r": 255, "g": 255, "b": 255}}},
    {"userNo": 3, "cNo": 1003, "cName": "새벽별의수호자이자방랑자", "cLv": 60, "fatigue": 9, "jNo": 3, "jobSkin": 3,
     "state": "STANBY", "slotNo": 2, "c_arenaTicket": 1},
    {"userNo": 4, "cNo": 1004, "cName": "Nightingale", "cLv": 9, "fatigue": 47, "jNo": 4, "jobSkin": 4,
     "state": "FINBATTLE", "slotNo": 3},
    {"userNo": 5, "cNo": 1006, "cName": "하늘", "cLv": 44, "fatigue": 66, "jNo": 5, "jobSkin": 5, "state": "READY",
     "slotNo": 4})";
// Both pages that send this fill the room with OWNER alone, so slots 1 and 2 are free and
// character 1006 is not also there as a member.
constexpr const char* INVITATIONS =
    R"({"maxCount": 31,
    "inviteCountList": [{"count": 18, "slot_no": 1, "c_no": 1006, "jNo": 6, "jobSkin": 6},
                        {"count": 30, "slot_no": 2, "c_no": 1007, "jNo": 7, "jobSkin": 7}]})";

constexpr const char* CHAT[] = {
    R"({"msgType": "NORMAL", "cNo": 1002, "cName": "Moonlight",
        "msg": "안녕하세요! 준비됐어요."})",
    R"({"msgType": "NORMAL", "cNo": 5, "cName": "Garam",
        "msg": "One more minute, then we go."})"};

// people must be a comma-separated run of JSON objects, as it is pasted between the brackets of
// userList. The slots are the same for both kinds of room.
void tellMembers(Gallery& gallery, const std::string& people) {
    gallery.answer("getUserAndSlotInfoList",
                   R"({"userList": [)" + people +
                       R"(], "slotInfoList": [{"slotNo": 0, "lockState": 0}, {"slotNo": 1, "lockState": 0},
        {"slotNo": 2, "lockState": 0}, {"slotNo": 3, "lockState": 1}, {"slotNo": 4, "lockState": 1}]})");
}

void openRoom(Gallery& gallery, int channelNo, const std::string& people) {
    gallery.enterVillage()->open(RoomLayer::create({.room = {.channelNo = channelNo,
                                                             .roomNo = 7,
                                                             .roomName = "용 잡으러 가요!",
                                                             .dungeon = gameData().findDungeon(3),
                                                             .isQuick = true}}));
    gallery.run(0.1f);
    gallery.answer("getFavList", FAVORITES);
    tellMembers(gallery, people);
    gallery.run(1);
}

const GalleryPage empty("room_empty", [](Gallery& gallery) { openRoom(gallery, NORMAL_CHANNEL, OWNER); });

const GalleryPage full("room_full", [](Gallery& gallery) {
    openRoom(gallery, NORMAL_CHANNEL, std::string(OWNER) + "," + OTHERS);
    // Both speakers, characters 1002 and 5, are among the members just seated.
    for (const char* line : CHAT) gallery.answer("chatMsg", line);
    gallery.run(0.5f);
});

const GalleryPage menu("room_member_menu", [](Gallery& gallery) {
    openRoom(gallery, NORMAL_CHANNEL, std::string(OWNER) + "," + OTHERS);
    // These syllables are only the beginning of the name in slot 2, and the offset moves the tap
    // 62 to the left of the text.
    gallery.tapText("새벽별", {-62, 0});
    gallery.run(1);
});

const GalleryPage invitations("room_invitations", [](Gallery& gallery) {
    openRoom(gallery, CHALLENGE_CHANNEL, OWNER);
    gallery.answer("inviteOfOtherUser", INVITATIONS);
    gallery.run(0.1f);
});

const GalleryPage start("room_start", [](Gallery& gallery) {
    openRoom(gallery, NORMAL_CHANNEL, std::string(OWNER) + "," + OTHERS);
    gallery.answer("inputStartBattleBtn", R"({"count": 4})");
    gallery.run(0.5f);
});

const GalleryPage altar("room_altar",
                        [](Gallery& gallery) { openRoom(gallery, ALTAR_CHANNEL, std::string(OWNER) + "," + OTHERS); });

// Unlike openRoom, this sends no favourites and leaves the channel at its default.
void openArenaRoom(Gallery& gallery, const std::string& people) {
    gallery.enterVillage()->open(ArenaRoomLayer::create({.room = {.roomNo = 8, .dungeon = gameData().findDungeon(4)}}));
    gallery.run(0.1f);
    tellMembers(gallery, people);
    gallery.run(1);
}

const GalleryPage record("arena_record", [](Gallery& gallery) {
    gallery.enterVillage();
    openArena();
    gallery.run(0.1f);
    gallery.answer("checkArenaTicket", R"({"arenaTicket": 3,
        "chargeTime": "Sun Dec 31 2023 23:59:59", "c_arenaPoint": 1480, "wins": 3, "played": 41, "win": 27})");
    gallery.run(1);
});

const GalleryPage arena("arena_room",
                        [](Gallery& gallery) { openArenaRoom(gallery, std::string(OWNER) + "," + OTHERS); });

const GalleryPage arenaInvitation("arena_invitation", [](Gallery& gallery) {
    openArenaRoom(gallery, OWNER);
    gallery.answer("inviteOfOtherUser", INVITATIONS);
    gallery.run(0.1f);
});

}  // namespace
}  // namespace game

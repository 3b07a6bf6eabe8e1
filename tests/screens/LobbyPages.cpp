/*
 * Shows the way into a dungeon: choosing one, the lobby with its channels and rooms, creating a
 * room, and invitations. Each page enters the village, opens a layer on it and, where the layer
 * needs data, answers its requests with JSON written here. openChoice and openLobby do the shared
 * part, and the pages built on them tap or chat on from that state. PROGRESS decides which
 * dungeons count as cleared, so it affects the choice and the lobby alike.
 */
#include <string>

#include "core/Texts.h"
#include "lobby/DungeonLobbyLayer.h"
#include "lobby/EditRoomNameLayer.h"
#include "lobby/InvitationLayer.h"
#include "lobby/InviteLayer.h"
#include "lobby/SelectDungeonLayer.h"
#include "screens/Gallery.h"
#include "village/VillageScene.h"

namespace game {
namespace {

// Garam has cleared the first chapter and stands before the second.
constexpr const char* PROGRESS =
    R"({"c_level": 9, "c_fatigue": 40, "d_1": 1, "d_2": 1, "d_3": 1,
    "d_4": 0, "d_5": 0, "d_6": 0, "d_7": 0, "d_8": 0, "d_9": 0, "d_10": 0, "d_11": 0, "d_12": 0})";

// The layer is always opened for creating a room in channel 1; only the preselected choice and the
// character's progress vary.
SelectDungeonLayer* openChoice(Gallery& gallery, const DungeonChoice& choice, const char* progress = PROGRESS) {
    VillageScene* village = gallery.enterVillage(progress);
    auto* popup = SelectDungeonLayer::create({.mode = SelectMode::Create, .channelNo = 1, .choice = choice});
    village->open(popup);
    return popup;
}

const GalleryPage world("dungeon_choice_world", [](Gallery& gallery) {
    openChoice(gallery, {});
    gallery.run(1);
});

template <int CHAPTER>
void showChapter(Gallery& gallery) {
    // Picks the middle dungeon of a chapter of three: chapter 1 gives 2, chapter 2 gives 5 and
    // chapter 4 gives 11. With PROGRESS, only the one in chapter 1 has been cleared.
    openChoice(gallery, {"NORMAL", CHAPTER, 3 * CHAPTER - 1});
    gallery.run(2.5f);
}
const GalleryPage chapter1("dungeon_choice_chapter1", showChapter<1>);
const GalleryPage chapter2("dungeon_choice_chapter2", showChapter<2>);
const GalleryPage chapter3("dungeon_choice_chapter3", showChapter<3>);
const GalleryPage chapter4("dungeon_choice_chapter4", showChapter<4>);

const GalleryPage roomName("room_name", [](Gallery& gallery) {
    gallery.enterVillage()->open(EditRoomNameLayer::create({}, "같이 가요! Join us"));
    gallery.run(1);
});

// --- The lobby ---

constexpr const char* CHANNELS =
    R"({"channelInfoList": [
    {"channelNo": 1, "channelUserCnt": 64, "channelState": "COMPLEX"},
    {"channelNo": 2, "channelUserCnt": 27, "channelState": "NORMAL"},
    {"channelNo": 3, "channelUserCnt": 3, "channelState": "SMOOTH"},
    {"channelNo": 4, "channelUserCnt": 9, "channelState": "SMOOTH"},
    {"channelNo": 5, "channelUserCnt": 12, "channelState": "SMOOTH"}]})";

// The name is put between the quotes as it is, so it must not contain quotes or backslashes. Each
// room holds up to 5 people, so a count of 5 makes it full.
std::string describeRoom(int no, const std::string& name, int dungeonNo, const char* state, int people) {
    return R"({"roomNo": )" + std::to_string(no) + R"(, "roomName": ")" + name + R"(", "roomState": ")" + state +
           R"(", "dNo": )" + std::to_string(dungeonNo) + R"(, "difficulty": "NORMAL", "chapter": 1, "userCnt": )" +
           std::to_string(people) + R"(, "maxUserCnt": 5})";
}

// The rooms cover the cases a row can show: room 1 is in battle, room 4 is full with 5 of 5, and
// room 5 has a single person waiting. Names follow the gallery's language.
std::string getRooms() {
    return R"({"roomInfoList": [)" +
           describeRoom(1, inLanguage("달려요! 같이 가요", "Rush it together"), 3, "INBATTLE", 4) + "," +
           describeRoom(2, inLanguage("초보 환영해요", "Beginners welcome"), 1, "STANBY", 2) + "," +
           describeRoom(3, inLanguage("탱커 한 분 모셔요 빨리 오세요", "One more tank, please hurry up"), 5, "STANBY",
                        4) +
           "," + describeRoom(4, inLanguage("용을 잡으러", "To the dragon"), 12, "STANBY", 5) + "," +
           describeRoom(5, inLanguage("천천히 즐겨요", "Slow and steady"), 2, "STANBY", 1) + "," +
           describeRoom(6, inLanguage("힐러 구함", "Healer wanted"), 8, "STANBY", 3) + "," +
           describeRoom(7, inLanguage("영웅 도전", "Heroes only"), 15, "STANBY", 3) + "]}";
}

// Opens the lobby straight in one channel, so no channel list is answered. The reply about
// entering comes before the rooms and repeats the channel number the layer was created with.
void openLobby(Gallery& gallery, int channelNo) {
    gallery.enterVillage(PROGRESS)->open(DungeonLobbyLayer::create({.channelNo = channelNo}));
    // Dungeon 4 in chapter 2 is the first one PROGRESS leaves uncleared. The choice is stored
    // before the replies arrive, so it is in place when they are handled.
    DungeonChoice{"NORMAL", 2, 4}.remember();
    gallery.answer("enterDungeonLobby", R"({"altarMaterialCount": 2,
        "channelNo": )" + std::to_string(channelNo) +
                                            "}");
    gallery.answer("getRoomInfoList", getRooms());
    gallery.run(1);
}

const GalleryPage channels("lobby_channels", [](Gallery& gallery) {
    // Without a channelNo the layer is answered with the list of channels instead of rooms.
    gallery.enterVillage(PROGRESS)->open(DungeonLobbyLayer::create({}));
    gallery.answer("getChannelInfoList", CHANNELS);
    gallery.run(1);
});
const GalleryPage lobby("lobby_rooms", [](Gallery& gallery) { openLobby(gallery, 1); });
const GalleryPage search("lobby_search", [](Gallery& gallery) {
    openLobby(gallery, 1);
    gallery.tapText("- ");  // the stamina on the button
    gallery.run(1);
    gallery.tapText(text("0003"));
    gallery.run(1);
});
const GalleryPage altar("lobby_altar", [](Gallery& gallery) {
    openLobby(gallery, 4);
    // Delivers one line of chat as a chatMsg message. As in describeRoom, name and words go into
    // the JSON unescaped.
    const auto say = [&gallery](int characterNo, const std::string& name, const std::string& words) {
        gallery.answer("chatMsg", R"({"cNo": )" + std::to_string(characterNo) + R"(, "cName": ")" + name +
                                      R"(", "msgType": "NORMAL", "msg": ")" + words + "\"}");
    };
    say(8, "Mirinae", inLanguage("제단에 같이 가실 분?", "Who comes to the altar with me?"));
    say(9, "Dasom", inLanguage("저요! 힐러예요.", "I do! I can heal."));
    // Number 5 is Garam, the player's own character, so the chat holds an own line beside two from
    // others.
    say(5, "Garam", inLanguage("앞은 제가 막을게요.", "Stay behind me."));
    gallery.run(0.5f);
});
const GalleryPage challenge("lobby_challenge", [](Gallery& gallery) { openLobby(gallery, 5); });

// The same button is tapped in both instances; the channel alone makes the difference between the
// two pages.
template <int CHANNEL>
void createRoom(Gallery& gallery) {
    openLobby(gallery, CHANNEL);
    gallery.tapText(text("0042"));
    gallery.run(1);
}
const GalleryPage room("room_create", createRoom<1>);
const GalleryPage altarRoom("room_create_altar", createRoom<4>);

// --- Invitations ---

const GalleryPage invite("room_invite", [](Gallery& gallery) {
    gallery.enterVillage()->open(InviteLayer::create({.channelNo = 1, .roomNo = 7, .slotNo = 2}));
    // One friend for each situation: Haru is offline and has an access_time, Mirinae is in a room
    // of channel 2, Dasom is online with channel and room 0, and Baram is in channel 5 without a
    // room.
    gallery.answer("getFavList", R"({"type": 2, "favList": [
        {"c_no": 7, "c_name": "Haru", "c_level": 11, "j_no": 4, "c_jobSkin": 4, "is_online": 0,
         "access_time": "2023-06-30"},
        {"c_no": 8, "c_name": "Mirinae", "c_level": 30, "j_no": 3, "c_jobSkin": 3, "is_online": 1, "channelNo": 2,
         "roomNo": 12},
        {"c_no": 9, "c_name": "Dasom", "c_level": 12, "j_no": 2, "c_jobSkin": 2, "is_online": 1, "channelNo": 0,
         "roomNo": 0},
        {"c_no": 10, "c_name": "Baram", "c_level": 14, "j_no": 5, "c_jobSkin": 5, "is_online": 1, "channelNo": 5,
         "roomNo": 0}]})");
    gallery.run(1);
});

const GalleryPage invitations("invitations", [](Gallery& gallery) {
    gallery.enterVillage()->open(InvitationLayer::create({}));
    // The first room is full with 5 of 5, the second has two places left in chapter 2, and the
    // third is a HERO room with one person.
    gallery.answer("getInviteList", R"({"inviteList": [
        {"c_no": 8, "c_name": "Mirinae", "c_level": 30, "j_no": 3, "c_jobSkin": 3, "channelNo": 1, "roomNo": 3,
         "difficulty": "NORMAL", "chapter": 1, "d_no": 3, "userCnt": 5, "maxUserCnt": 5},
        {"c_no": 9, "c_name": "Dasom", "c_level": 12, "j_no": 2, "c_jobSkin": 2, "channelNo": 1, "roomNo": 4,
         "difficulty": "NORMAL", "chapter": 2, "d_no": 5, "userCnt": 3, "maxUserCnt": 5},
        {"c_no": 10, "c_name": "Baram", "c_level": 14, "j_no": 5, "c_jobSkin": 5, "channelNo": 1, "roomNo": 5,
         "difficulty": "HERO", "chapter": 1, "d_no": 1, "userCnt": 1, "maxUserCnt": 5}]})");
    gallery.run(1);
    // The offset moves the tap 35 to the left of the name, so it lands beside the text rather than
    // on it.
    gallery.tapText("Dasom", {-35, 0});
    gallery.run(0.5f);
});

}  // namespace
}  // namespace game

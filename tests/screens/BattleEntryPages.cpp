/*
 * Gallery pages of the layer that waits for a battle to begin. Each shows the layer and answers
 * its "enterBattle" request with JSON for four members in different states. The pages differ in
 * the flags of the room, the dungeon number and the slot of the last member.
 */
#include "battle/scene/EnterBattleLayer.h"
#include "engine/storage/Settings.h"
#include "screens/Gallery.h"
#include "screens/GameData.h"

namespace game {
namespace {

// Stops in the middle of the last member, right before the slot number; showWait adds that number
// and closes the object, the list and the room.
const std::string MEMBERS = R"("userList": [
    {"userNo": 1, "cNo": 5, "cName": "가람", "cLv": 42, "jNo": 1, "c_jobSkin": 1, "slotNo": 0, "state": "DATALOADED",
     "onOff": 1, "owner": 1, "g_no": 7},
    {"userNo": 2, "cNo": 6, "cName": "Moonlight", "cLv": 7, "jNo": 2, "c_jobSkin": 2, "slotNo": 1, "state": "READY",
     "onOff": 1},
    {"userNo": 3, "cNo": 7, "cName": "새벽별이빛나는밤", "cLv": 61, "jNo": 3, "c_jobSkin": 3, "slotNo": 2,
     "state": "DELAY", "onOff": 1},
    {"userNo": 4, "cNo": 8, "cName": "Ash", "cLv": 30, "jNo": 4, "c_jobSkin": 4, "slotNo": )";

// The flags go in front of "d_no", so they are either empty or end with a comma, as in "isAltar":
// 1, here.
void showWait(Gallery& gallery, const std::string& flags, const std::string& lastSlot, int dungeonNo = 3) {
    loadGameData();
    // Makes the first member, userNo 1, the player of this device.
    Settings::getInstance()->setInt("userNo", 1);
    gallery.show(EnterBattleLayer::create({.onReady = [] {}}));
    gallery.answer("enterBattle", R"({"battleDetailPartCnt": 3, "roomInfo": {)" + flags + R"("d_no": )" +
                                      std::to_string(dungeonNo) + ", " + MEMBERS + lastSlot +
                                      R"(, "state": "READY", "onOff": 0}]}})");
    gallery.run(0.8f);
}

const GalleryPage party("battle_entry", [](Gallery& gallery) { showWait(gallery, "", "3"); });
const GalleryPage first("battle_entry_first", [](Gallery& gallery) { showWait(gallery, "", "3", 17); });
const GalleryPage altar("battle_entry_altar", [](Gallery& gallery) { showWait(gallery, R"("isAltar": 1, )", "3"); });
const GalleryPage arena("battle_entry_arena", [](Gallery& gallery) { showWait(gallery, R"("isArena": 1, )", "5"); });

}  // namespace
}  // namespace game

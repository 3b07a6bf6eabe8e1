/*
 * Shows the screens after a battle: victory, defeat, the chest, the rewards, altar and arena
 * results, and the records of who got what. prepare sets up the player and an empty battle screen,
 * show adds the reward layer and answers its first request, and each page then runs to the moment
 * it wants. Pages with rewards must tap the chest before getBattleReward is answered. The arena
 * page takes its data when the layer is created, so it bypasses show.
 */
#include "battle/result/BattleRewardLayer.h"
#include "battle/result/BattleRewardRecordPopup.h"
#include "model/Player.h"
#include "screens/Gallery.h"
#include "screens/GameData.h"
#include "support/game/GameTest.h"

namespace game {
namespace {

using ClearType = BattleResult::ClearType;

// The fullest result: rewards, tax rate, drop event, raised stats and a level-up. DEFEAT below has
// none of these fields, so the two mark the ends of what the layer is given.
constexpr const char* DUNGEON = R"({"clearState": "CLEAR", "clearTime": 187430,
    "rewardExp": 230, "rewardGold": 1240, "rewardFatigue": 20, "rewardGuildExp": 24, "guildTaxRate": 5.0,
    "monsterDropEvent": 12, "addStatInfo": {"str": 2, "wis": 1, "agi": 1, "vit": 2}, "isLevelUp": 1,
    "characterInfo": {"c_no": 1001, "c_name": "가람", "c_level": 3, "c_exp": 1000, "j_no": 1, "c_jobSkin": 1}})";
constexpr const char* ALTAR = R"({"clearState": "CLEAR", "clearTime": 421990,
    "honorPoint": 120, "luckyPoint": 15, "survivalPoint": 40, "survivalAllPoint": 60, "clearTimePoint": 35,
    "characterInfo": {"c_no": 1001, "c_name": "Moonlight", "c_level": 21, "j_no": 2, "c_jobSkin": 2,
                      "c_honorPoint": 830}})";
// One primary item without a slot number, then four others in slots 1 to 4. Only the first has a
// name.
constexpr const char* REWARD = R"({"rewardList": [
    {"i_no": 109, "i_name": "Flaming Longsword", "i_imgNo": 18, "i_type": "EQUIP", "i_grade": 4, "isPrimary": 1},
    {"i_no": 1, "i_imgNo": 1, "i_type": "USE", "i_grade": 1, "i_cnt": 3, "i_slotNo": 1, "i_isBundle": 1},
    {"i_no": 3, "i_imgNo": 3, "i_type": "USE", "i_grade": 1, "i_cnt": 2, "i_slotNo": 2, "i_isBundle": 1},
    {"i_no": 7, "i_imgNo": 27, "i_type": "EQUIP", "i_grade": 2, "i_slotNo": 3},
    {"i_no": 8, "i_imgNo": 38, "i_type": "EQUIP", "i_grade": 3, "i_slotNo": 4}]})";
// Must stay a bare array: the arena page sets it into an object as arenaUserList, while
// arenaRecords parses it as it is. Only the owner has arena points, and the last fighter's damage
// has seven digits to test the width.
constexpr const char* FIGHTERS = R"([
    {"c_no": 1001, "c_name": "가람", "c_level": 12, "j_no": 1, "c_jobSkin": 1, "dmg": 18250, "owner": 1, "isWin": 1,
     "c_arenaPoint": 1480, "addArenaPoint": 24, "wins": 3},
    {"c_no": 1002, "c_name": "Moonlight", "c_level": 31, "j_no": 2, "c_jobSkin": 2, "dmg": 9310, "isWin": 1},
    {"c_no": 1003, "c_name": "새벽별", "c_level": 9, "j_no": 3, "c_jobSkin": 3, "dmg": 4120, "isRelation": 1},
    {"c_no": 1004, "c_name": "Nightingale", "c_level": 44, "j_no": 4, "c_jobSkin": 4, "dmg": 1203344, "isAI": 1}])";

void prepare(Gallery& gallery) {
    loadGameData();
    Character* me = Character::create();
    // The same number as c_no in the results and as the owner among FIGHTERS, so the player is
    // found in the replies.
    me->setNo(1001);
    player().setCharacter(me);
    // Takes the place of the battle scene by its role, and has to be shown before the reward layer
    // or popup goes on top.
    gallery.show(EmptyScreen::create(ScreenRole::BattleScene));
    gallery.showLandscape();
}

void show(Gallery& gallery, ClearType type, const std::string& result) {
    prepare(gallery);
    gallery.show(BattleRewardLayer::create(type, JsonDocument::parse(R"({"clearNo": 5})")));
    // The request name depends on the type: an altar asks for getAltarResult, the dungeon pages
    // for getBattleResult. No time runs after the reply, so the caller decides how far the
    // animation gets.
    gallery.answer(type == ClearType::Altar ? "getAltarResult" : "getBattleResult", result);
}

constexpr const char* DEFEAT = R"({"clearState": "FAIL", "clearTime": 605020,
    "characterInfo": {"c_no": 1001, "c_name": "Nightingale", "c_level": 3, "c_exp": 700, "j_no": 4, "c_jobSkin": 4}})";

// The chest stands in the right half of the panel.
void openChest(Gallery& gallery) {
    // A fixed point and not a text, so it has to move along if the panel's layout changes. It
    // counts on the landscape view set in prepare.
    gallery.tap({310, 150});
    gallery.run(0.7f);
}

const GalleryPage victory("result_victory", [](Gallery& gallery) {
    show(gallery, ClearType::Dungeon, DUNGEON);
    gallery.run(3);
});

const GalleryPage defeat("result_defeat", [](Gallery& gallery) {
    show(gallery, ClearType::Dungeon, DEFEAT);
    gallery.run(3.7f);
});

// getBattleReward is left unanswered on purpose of the picture: it shows the opened chest before
// any items arrive.
const GalleryPage chest("result_chest", [](Gallery& gallery) {
    show(gallery, ClearType::Dungeon, DUNGEON);
    gallery.run(7.5f);
    openChest(gallery);
    gallery.run(0.6f);
});

// The wait of 12 comes before the tap, and the reply only after openChest has run its 0.7.
const GalleryPage rewards("result_rewards", [](Gallery& gallery) {
    show(gallery, ClearType::Dungeon, DUNGEON);
    gallery.run(12);
    openChest(gallery);
    gallery.answer("getBattleReward", REWARD);
    gallery.run(4);
});

// The same reply as result_defeat, run to 9 instead of 3.7. The chest is not tapped and no reward
// is answered.
const GalleryPage lostRewards("result_lost", [](Gallery& gallery) {
    show(gallery, ClearType::Dungeon, DEFEAT);
    gallery.run(9);
});

const GalleryPage altar("result_altar", [](Gallery& gallery) {
    show(gallery, ClearType::Altar, ALTAR);
    gallery.run(8);
    openChest(gallery);
    gallery.answer("getBattleReward", REWARD);
    gallery.run(14);
});

const GalleryPage arena("result_arena", [](Gallery& gallery) {
    prepare(gallery);
    // The braces are closed here around FIGHTERS, giving clearNo and arenaUserList in one object.
    // No request is answered on this page.
    const std::string reply = std::string(R"({"clearNo": 5, "arenaUserList": )") + FIGHTERS + "}";
    gallery.show(BattleRewardLayer::create(ClearType::Arena, JsonDocument::parse(reply)));
    gallery.run(9);
});

const GalleryPage records("result_records", [](Gallery& gallery) {
    prepare(gallery);
    // Created from a clear number, the popup is filled by the reply to getBattleRewardList. The
    // third entry has no itemInfo, which covers a fighter who got nothing; the fourth adds guild
    // fields.
    gallery.show(BattleRewardRecordPopup::create(5));
    gallery.answer("getBattleRewardList", R"({"rewardList": [
        {"characterInfo": {"c_no": 1001, "c_name": "가람", "c_level": 12, "j_no": 1, "c_jobSkin": 1, "dmg": 18250,
                           "owner": 1},
         "itemInfo": {"i_no": 109, "i_name": "Flaming Longsword", "i_imgNo": 18, "i_type": "EQUIP", "i_grade": 4}},
        {"characterInfo": {"c_no": 1002, "c_name": "Moonlight", "c_level": 31, "j_no": 2, "c_jobSkin": 2, "dmg": 9310},
         "itemInfo": {"i_no": 7, "i_imgNo": 27, "i_type": "EQUIP", "i_grade": 2}},
        {"characterInfo": {"c_no": 1003, "c_name": "새벽별", "c_level": 9, "j_no": 3, "c_jobSkin": 3, "dmg": 4120,
                           "isRelation": 1}},
        {"characterInfo": {"c_no": 1004, "c_name": "Nightingale", "c_level": 44, "j_no": 4, "c_jobSkin": 4,
                           "dmg": 1203344, "g_no": 3, "g_name": "Wolves", "g_emblem": "1|2|3|"},
         "itemInfo": {"i_no": 8, "i_imgNo": 38, "i_type": "EQUIP", "i_grade": 3}}]})");
    gallery.run(1);
});

const GalleryPage arenaRecords("result_records_arena", [](Gallery& gallery) {
    prepare(gallery);
    // Given finished records instead of a number, the popup needs no reply before it runs.
    gallery.show(BattleRewardRecordPopup::create(readArenaRecords(JsonDocument::parse(FIGHTERS))));
    gallery.run(1);
});

}  // namespace
}  // namespace game

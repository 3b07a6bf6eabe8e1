#include <string>

#include "core/ConfigManager.h"
#include "core/DataManager.h"
#include "lobby/EditRoomNameLayer.h"
#include "lobby/SelectDungeonLayer.h"
#include "screens/Gallery.h"
#include "village/VillageScene.h"

namespace game {
namespace {

// Garam has cleared the first chapter and stands before the second.
constexpr const char* PROGRESS =
    R"({"c_level": 9, "c_fatigue": 40, "c_dungeonClearInfo": "{\"1\": 1, \"2\": 1, \"3\": 1}"})";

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
    openChoice(gallery, {"NORMAL", CHAPTER, 3 * CHAPTER - 1});
    gallery.run(2.5f);
}
const GalleryPage chapter1("dungeon_choice_chapter1", showChapter<1>);
const GalleryPage chapter2("dungeon_choice_chapter2", showChapter<2>);
const GalleryPage chapter3("dungeon_choice_chapter3", showChapter<3>);
const GalleryPage chapter4("dungeon_choice_chapter4", showChapter<4>);

const GalleryPage roomName("room_name", [](Gallery& gallery) {
    gallery.enterVillage()->open(EditRoomNameLayer::create({}));
    gallery.run(1);
});

}  // namespace
}  // namespace game

/*
 * Shows the village map without the scene around it, at rest, held by a finger or during an
 * upgrade. A shared function fills the player with buildings, a guild and its people before it
 * creates the map, then sets the news bubbles by direct calls. The pages differ in what they do
 * next and in how long they run.
 */
#include <string>
#include <utility>

#include "constants/Languages.h"
#include "core/Texts.h"
#include "engine/base/Director.h"
#include "engine/scene/TouchDispatcher.h"
#include "model/Character.h"
#include "model/Guild.h"
#include "model/Player.h"
#include "model/Structure.h"
#include "model/StructureNo.h"
#include "screens/Gallery.h"
#include "screens/GameData.h"
#include "support/game/VillageSetup.h"
#include "toolkit/CountBubble.h"
#include "village/MapLayer.h"

namespace game {
namespace {

MapLayer* showVillage(Gallery& gallery, const std::string& notice) {
    loadGameData();
    loadStructures(languageCode(getLanguageNo()));
    auto* me = gallery.keep(Character::create());
    auto* guild = gallery.keep(Guild::create());
    guild->setNo(3);
    guild->setLevel(14);
    guild->setNotice(notice);
    me->setGuild(guild);
    player().setCharacter(me);
    // The four entries share one character and differ just in their number and flag.
    player().setGuildPeopleList({{me, 0, true}, {me, 0, true}, {me, 0, false}, {me, 2, true}});

    auto* map = gallery.show(MapLayer::create([](int) {}));
    map->updateNews(5, 2);
    map->updateNews(6, CountBubble::ATTENTION);
    map->updateNews(7, 4);
    map->updateNews(8, 12);
    map->updateNews(12, 1);
    map->updateHotTime(true, 1);
    return map;
}

std::string getNotice() {
    return inLanguage("토요일 저녁 9시, 다 함께 용을 잡으러 가요! 늦지 마세요.",
                      "Dragon hunt this Saturday at 9 p.m. Don't be late!");
}

const GalleryPage village("village_map", [](Gallery& gallery) {
    showVillage(gallery, getNotice());
    gallery.run(1.5f);
});

const GalleryPage fromAbove("village_map_far", [](Gallery& gallery) {
    showVillage(gallery, getNotice());
    // The same map as in village_map, stopped after 0.2 seconds instead of 1.5.
    gallery.run(0.2f);
});

// While a finger holds the smithy.
const GalleryPage held("village_map_held", [](Gallery& gallery) {
    const MapLayer* map = showVillage(gallery, "");
    gallery.run(1.5f);
    // The point is in the map's coordinates and is converted after the wait, when the map has its
    // later position. No touchEnded follows, so the finger stays down.
    Director::getInstance()->getTouchDispatcher().touchBegan(0, map->convertToStageSpace({150, 125}));
    gallery.run(0.2f);
});

// The time is in hundredths of a second: 120 gives 1.2 seconds and 380 gives 3.8. The divisor must
// stay a float, as whole numbers would turn 120 into 1.
template <int CENTISECONDS>
void showUpgrade(Gallery& gallery) {
    MapLayer* map = showVillage(gallery, "");
    gallery.run(1.5f);
    Structure* shop = player().findStructure(STRUCTURE_SHOP);
    shop->setGrade(shop->getGrade() + 1);
    // The map is told just the building's number, so the new grade must already be in the player's
    // record.
    map->upgradeBuilding(STRUCTURE_SHOP);
    gallery.run(CENTISECONDS / 100.0f);
}
const GalleryPage gathering("village_map_upgrade", showUpgrade<120>);
const GalleryPage appearing("village_map_upgraded", showUpgrade<380>);

}  // namespace
}  // namespace game

#include "core/UserManager.h"
#include "engine/render/Sprite.h"
#include "model/Character.h"
#include "model/Structure.h"
#include "screens/Gallery.h"
#include "screens/GameData.h"
#include "village/MenuLayer.h"

namespace game {
namespace {

constexpr const char* STORAGE = R"([{}, {"s_no": 1, "s_name": "Storage", "s_grade": 2, "s_maxGrade": 5,
    "s_subTabList": ["About", "Storage 1", "Storage 2", "Storage 3", "Storage 4", "Storage 5"]}])";

const GalleryPage menu("menu_frame", [](Gallery& gallery) {
    loadGameData();
    gallery.show(Sprite::create("intro2.jpg"))->setPosition(240, 160);
    UserManager::getInstance()->setStructureList(readRecords<Structure>(JsonDocument::parse(STORAGE).root()));
    gallery.show(MenuLayer::create({.structureNo = 1, .dims = true}));
    gallery.run(1);
});

}  // namespace
}  // namespace game

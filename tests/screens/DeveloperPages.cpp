/*
 * Draws the developers' tools: the list of their screens, the bench for effects and the map
 * editor. Each function builds its stage without entering the village, and the table at the end
 * registers them as pages.
 */
#include "developer/DeveloperScreens.h"
#include "developer/EffectTestLayer.h"
#include "developer/MapEditor.h"
#include "screens/Gallery.h"
#include "screens/GameData.h"

namespace game {
namespace {

void showDeveloperScreens(Gallery& gallery) {
    gallery.show(ColorLayer::create({60, 66, 78, 255}));
    gallery.show(DeveloperScreens::create());
    gallery.run(1);
}

void showEffectBench(Gallery& gallery) {
    loadGameData();
    gallery.show(EffectTestLayer::create())->showEffect(9);
    gallery.run(0.3f);
}

void showMapEditor(Gallery& gallery) {
    MapEditor* editor = gallery.show(MapEditor::create());
    // The editor keeps the chosen property, so it is set once and then applied to each cell.
    const auto place = [editor](int property, std::initializer_list<Cell> cells, int terrainNo = 0) {
        editor->setProperty(property, terrainNo);
        for (const Cell cell : cells) editor->checkPoint(cell);
    };
    int hero = MapEditor::HERO_1;
    // Counts up from HERO_1, which needs the five hero properties to follow each other: the last
    // cell gets HERO_1 + 4.
    for (const Cell cell : {Cell{33, 41}, Cell{34, 41}, Cell{33, 42}, Cell{32, 41}, Cell{33, 40}})
        place(hero++, {cell});
    place(MapEditor::MONSTER_1, {{38, 36}});
    place(MapEditor::MONSTER_2, {{38, 41}});
    place(MapEditor::BOSS, {{41, 36}});
    place(MapEditor::BLOCK, {{35, 36}, {36, 36}, {36, 35}, {37, 35}, {37, 34}});
    place(MapEditor::TERRAIN, {{36, 39}}, 5);
    place(MapEditor::TERRAIN, {{39, 38}}, -1);
    gallery.run(0.1f);
}

// Each element's constructor registers its page, so nothing has to read the array.
const GalleryPage PAGES[] = {
    {"developer_screens", showDeveloperScreens},
    {"developer_effects", showEffectBench},
    {"developer_map_editor", showMapEditor},
};

}  // namespace
}  // namespace game

/*
 * Prepares the engine's file search and stage at start-up. The atlases are listed by bare name, so
 * they are found only once the search folders are set. Loading and decoding ahead walk the same
 * list, which keeps the two in step.
 */
#include "core/GameSetup.h"

#include <algorithm>

#include "constants/ScreenSizes.h"
#include "engine/base/Director.h"
#include "engine/render/SpriteFrame.h"
#include "engine/storage/Files.h"
#include "lib/Game.h"

namespace game {
namespace {

constexpr const char* SEARCH_PATHS[] = {
    ARTWORK_FOLDER,     "fonts",           "bmFonts",          "stringJson",
    "devTest",          "particle",        "images/animation", "images/background",
    "images/badge",     "images/btn",      "images/buff",      "images/common",
    "images/vandrell",  "images/etc",      "images/icon",      "images/tapIcon",
    "images/item",      "images/prologue", "images/skill",     "images/guildSkill",
    "images/structure", "images/texture",  "images/worldmap",  "images/kakao",
    "shader",           "sound",
};

constexpr const char* ATLASES[] = {
    "animation.plist", "btn.plist", "common.plist", "icon.plist", "structure.plist", "worldmap.plist",
};

}  // namespace

void setUpFiles() {
    Files::getInstance()->setSearchPaths({std::begin(SEARCH_PATHS), std::end(SEARCH_PATHS)});
}

void setUpStage() {
    auto* director = Director::getInstance();
    director->setDesignSize(DESIGN_SIZE);
    // The smaller ratio is the one that counts: artwork of 1280 x 1920 for a design of 640 x 1136
    // would give min(2, 1.69) = 1.69.
    director->setContentScaleFactor(
        std::min(ARTWORK_SIZE.width / DESIGN_SIZE.width, ARTWORK_SIZE.height / DESIGN_SIZE.height));
    for (const char* atlas : ATLASES) SpriteFrameCache::getInstance()->addSheet(atlas, true);
}

void decodeAtlasesAhead() {
    for (const char* atlas : ATLASES) SpriteFrameCache::getInstance()->addSheetAhead(atlas);
}

}  // namespace game

/*
 * Composes dungeon thumbnails from a map picture with a mark in its top left corner and either the
 * name or the cost on top. The labels and icons are children of the returned sprite, so they move
 * and go with it. The wide variants are the bare picture.
 */
#include "toolkit/DungeonPicture.h"

#include "constants/Colours.h"
#include "core/DownloadedPicture.h"
#include "engine/render/Sprite.h"
#include "model/Dungeon.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr Size THUMB_SIZE{129, 77};
constexpr Size WIDE_THUMB_SIZE{113, 46};

Sprite* createMapPicture(const Dungeon& dungeon, const char* kind, Size size) {
    return createSpriteOrEmpty(Dungeon::getMapFile(dungeon.getImgNo(), kind), size);
}

// Even without a name an empty sprite is added, because makeDungeonThumb places the text by the
// mark's position and size.
Node* addMark(Node* picture, const std::string& name) {
    auto* mark = name.empty() ? Sprite::createEmpty() : Sprite::create(name);
    return addAt(picture, mark, {2, picture->getHeight() - 2}, ANCHOR_TOP_LEFT);
}

// Laid out from right to left, each part starting at the left edge of the one before, so a longer
// number pushes the rest along. The icon's width is multiplied by its scale, as getWidth doesn't
// include it.
void addCost(Node* picture, int fatigue, int level) {
    constexpr float ICON_SCALE = 0.7f;
    auto* cost = makeLabel(std::to_string(fatigue), 8, WHITE, SHADOW_MEDIUM, FONT_NUMBER);
    addAt(picture, cost, {picture->getWidth() - 6, 5.5f}, ANCHOR_BOTTOM_RIGHT);
    auto* icon = Sprite::create("icon_fatigue2.png");
    icon->setScale(ICON_SCALE);
    addAt(picture, icon, cost->getPosition() + Vec2{-cost->getWidth() - 2, cost->getHeight() / 2 - 0.5f}, ANCHOR_RIGHT);
    auto* required = makeLabel("LV " + std::to_string(level), 8, COLOR_GOLD, SHADOW_SMALL, FONT_NUMBER);
    addAt(picture, required, icon->getPosition() + Vec2{-icon->getWidth() * ICON_SCALE - 4.5f, 0.5f}, ANCHOR_RIGHT);
}

}  // namespace

Sprite* makeDungeonThumb(const Dungeon& dungeon, DungeonThumb thumb) {
    Sprite* picture = createMapPicture(dungeon, "thumb", THUMB_SIZE);
    const bool hasLargeName = thumb == DungeonThumb::Name;
    const Node* mark =
        addMark(picture, dungeon.getIconFileName(hasLargeName ? Dungeon::MARK_HONOR : Dungeon::MARK_DIFFICULTY));
    // The cost takes the place of the name, so this case ends before the label is made.
    if (thumb == DungeonThumb::Cost) {
        addCost(picture, dungeon.getRequiredFatigue(), dungeon.getRequiredLevel());
        return picture;
    }
    auto* name = makeLabel(dungeon.getPlainName(), hasLargeName ? 10.5f : 8, WHITE, SHADOW_LARGE,
                           hasLargeName ? FONT_BOLD : FONT_REGULAR);
    // The mark hangs from its top left corner, so half its height down is its middle line. A mark
    // of 20 by 20 on a picture of 129 by 77 stands at (2, 75); the name then starts at (26, 65)
    // and may be 99 wide.
    const Vec2 place = mark->getPosition() + Vec2{mark->getWidth() + 4, -mark->getHeight() / 2};
    fitWidth(name, picture->getWidth() - place.x - 4);
    addAt(picture, name, place, ANCHOR_LEFT);
    return picture;
}

Sprite* makeWideDungeonThumb(const Dungeon& dungeon) {
    return createMapPicture(dungeon, "thumb_wide", WIDE_THUMB_SIZE);
}

// Needs no Dungeon, as both the picture and the mark are fixed.
Sprite* makeHonorThumb() {
    auto* picture = Sprite::create("map_honor_thumb.png");
    addMark(picture, "skull4.png");
    return picture;
}

Sprite* makeWideHonorThumb() {
    return Sprite::create("map_honor_thumb_wide.png");
}

}  // namespace game

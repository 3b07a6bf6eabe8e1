/*
 * Draws where a battle will take place: the chapter, a framed picture and the boss. What is shown
 * hangs under _content, which clear throws away and replaces, so showDungeon and showArena both
 * start from an empty panel. Both build _view through addView, untouchable and without a hint, so
 * setEditable has to be called again after them where the player may choose.
 */
#include "lobby/RoomMap.h"

#include "constants/Colours.h"
#include "core/DownloadedPicture.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/render/Sprite.h"
#include "lobby/MapSigns.h"
#include "model/GameData.h"
#include "model/MonsterKind.h"
#include "toolkit/DungeonPicture.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

constexpr Vec2 CHAPTER{15, RoomMap::SIZE.height - 8};
constexpr Rect VIEW{{13, 4}, {133, 81}};
constexpr float MARK_WIDTH = 26;  // of the difficulty, in the view's upper left corner
// This comes to {39, 71}: right of the mark, and 14 below the view's upper edge at 85.
constexpr Vec2 NAME{VIEW.minX() + MARK_WIDTH, VIEW.maxY() - 14};
constexpr Vec2 BOSS{RoomMap::SIZE.width - 10, VIEW.minY()};
constexpr float BOSS_SCALE = 0.74f;

}  // namespace

bool RoomMap::init(std::function<void()> onClick) {
    _onClick = std::move(onClick);
    setContentSize(SIZE);
    clear();
    return Node::init();
}

// _view and _hint live under _content and leave with it, so their pointers are reset here;
// setEditable would otherwise reach for nodes that are gone.
void RoomMap::clear() {
    if (_content) _content->removeFromParent();
    _content = addAt(this, Node::create(), {}, ANCHOR_BOTTOM_LEFT);
    _view = nullptr;
    _hint = nullptr;
}

// An honor room stays secret even if a dungeon is passed. In other channels a null dungeon gives
// the secret picture without the mark, no name, an empty chapter and an empty boss box.
void RoomMap::showDungeon(const Dungeon* dungeon, ChannelKind kind) {
    clear();
    const bool isSecret = kind == ChannelKind::Honor;
    const std::string chapter = isSecret ? text("0173") : dungeon ? dungeon->getChapterName() : "";
    addAt(_content, makeLabel(chapter, 9, isSecret ? COLOR_GOLD : WHITE), CHAPTER, ANCHOR_TOP_LEFT);
    addView(isSecret || !dungeon ? makeSecretPicture() : makeDungeonThumb(*dungeon, DungeonThumb::Cost));
    if (isSecret) {
        addAt(_view, makeSecretMark(1.5f), centreOf(_view), ANCHOR_CENTER, 2);
    } else if (dungeon) {
        Label* name = makeLabel(dungeon->getName(), 10.5f, WHITE, SHADOW_MEDIUM, FONT_BOLD);
        fitWidth(name, VIEW.size.width - MARK_WIDTH - 6);
        addAt(_content, name, NAME, ANCHOR_LEFT, 2);
    }
    addBoss(dungeon, isSecret);
}

void RoomMap::showArena(const Dungeon* dungeon) {
    clear();
    Sprite* picture = dungeon ? makeDungeonThumb(*dungeon, DungeonThumb::Name) : Sprite::create("map_honor_thumb.png");
    if (!dungeon) picture->setColor(BLACK);
    addView(picture);
}

void RoomMap::addView(Sprite* picture) {
    _view = addAt(_content, makeButton({.picture = "map_frame1.png", .size = VIEW.size, .onClick = _onClick}),
                  centreOf(VIEW));
    _view->setTouchEnabled(false);
    addAt(_view, picture, centreOf(_view), ANCHOR_CENTER, -2);
}

void RoomMap::addBoss(const Dungeon* dungeon, bool isSecret) {
    Sprite* box = addAt(_content, Sprite::create("box_character_5.png"), BOSS, ANCHOR_BOTTOM_RIGHT);
    box->setScale(BOSS_SCALE);
    // Measured after the scaling, so that the label stands 2 above the box as it is seen.
    const Rect place = box->getBoundingBox();
    addAt(_content, makeLabel(text("0359"), 8), {place.midX(), place.maxY() + 2}, ANCHOR_BOTTOM);
    if (isSecret) {
        addAt(box, makeSecretMark(1), centreOf(box));
    } else if (const MonsterKind* boss = dungeon ? gameData().findMonsterKind(dungeon->getBossNo()) : nullptr) {
        addAt(box, createSpriteFromWritablePath(boss->getImageFileName()), centreOf(box));
    }
}

// The hint itself records whether the map is editable, so a repeated call with the same value adds
// no second hint. Before anything has been shown there is no view, and the call has no effect.
void RoomMap::setEditable(bool isEditable) {
    if (!_view) return;
    _view->setTouchEnabled(isEditable);
    if (isEditable == (_hint != nullptr)) return;
    if (!isEditable) {
        _hint->removeFromParent();
        _hint = nullptr;
        return;
    }
    _hint = addAt(_view, makeChoiceHint(), centreOf(_view), ANCHOR_CENTER, 3);
}

}  // namespace game

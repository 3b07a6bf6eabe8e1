/*
 * Draws the world with a touchable sign for each chapter and clouds over closed lands, and zooms
 * the picture when the player enters or leaves a chapter. The children and the list _places are
 * built together by refresh, and light colours the labels remembered there. A touch goes to
 * _onTouch, which may answer with zoomInto; zoomOut later brings the page back and redraws it.
 */
#include "lobby/WorldPage.h"

#include <utility>

#include "constants/Colours.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/render/NinePatch.h"
#include "engine/render/Sprite.h"
#include "lobby/MapSigns.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

enum Depth { Z_LAND, Z_COVER, Z_SIGN, Z_LIGHT };

constexpr int TAG_LIGHT = 1;
constexpr Size TOUCH_AREA{80, 80};
constexpr Size SIGN{96, 24};

// Of each chapter: where its sign stands, and the corner towards which the world grows; in parts of the map.
struct Land {
    Vec2 place;
    Vec2 corner;
};
// Chapter 1 is the first row: its sign stands at 0.67 * 256 = 171.5 and 0.75 * 212 = 159.
constexpr Land LANDS[] = {
    {{0.67f, 0.75f}, {1, 1}},
    {{0.35f, 0.63f}, {0, 1}},
    {{0.35f, 0.3f}, {0, 0}},
    {{0.7f, 0.39f}, {1, 0}},
};

bool hasLand(int chapter) {
    return chapter >= 1 && chapter <= static_cast<int>(std::size(LANDS));
}
Land getLand(int chapter) {
    // A chapter without a row gets its sign at the lower left corner and grows from the middle,
    // with neither clouds nor light.
    return hasLand(chapter) ? LANDS[chapter - 1] : Land{{0, 0}, {0.5f, 0.5f}};
}

Vec2 onMap(Vec2 part) {
    return {part.x * WorldMap::SIZE.width, part.y * WorldMap::SIZE.height};
}

}  // namespace

WorldPage* WorldPage::create(const WorldMapOptions* options, std::function<void(int)> onTouch) {
    return make<WorldPage>(options, std::move(onTouch));
}

bool WorldPage::init(const WorldMapOptions* options, std::function<void(int)> onTouch) {
    // The options are not copied, so their owner must outlive the page. WorldMap passes its own,
    // and a changed difficulty is seen at the next refresh.
    _options = options;
    _onTouch = std::move(onTouch);
    setContentSize(WorldMap::SIZE);
    refresh();
    return Node::init();
}

void WorldPage::refresh() {
    removeAllChildren();
    // The places hold plain pointers to labels that have just been removed, so they must go before
    // light walks through them. The closing light(0) also gives closed chapters their silver, as
    // labels are made white.
    _places.clear();
    addAt(this, Sprite::create("map_world.png"), centreOf(this), ANCHOR_CENTER, Z_LAND);
    for (const ChapterInfo& info : gameData().getChapters()) addChapter(info);
    light(0);
}

void WorldPage::addChapter(const ChapterInfo& info) {
    const ChapterSign sign = _options->describeChapter ? _options->describeChapter(info) : ChapterSign{};
    // The reference holds until the next emplace_back; makeSign uses it within this call to add
    // the labels.
    Place& place = _places.emplace_back(Place{info.no, sign.isOpen, {}});
    if (!sign.isOpen && hasLand(info.no)) {
        Sprite* clouds = Sprite::create("map_chapter_" + std::to_string(info.no) + "_cover.png");
        addAt(this, clouds, centreOf(this), ANCHOR_CENTER, Z_COVER);
    }

    auto* button = RVKControlButton::create("map_world_select_range.png", TOUCH_AREA);
    button->setHandler(ControlEvent::TouchDown, [this, chapter = info.no] { light(chapter); });
    button->setHandler(ControlEvent::TouchUpOutside, [this] { light(0); });
    button->setHandler(ControlEvent::TouchCancel, [this] { light(0); });
    button->onClick([this, chapter = info.no] {
        light(0);
        _onTouch(chapter);
    });
    addAt(this, button, onMap(getLand(info.no).place), ANCHOR_CENTER, Z_SIGN);
    addAt(button, makeSign(info, sign, place), centreOf(button));
}

Node* WorldPage::makeSign(const ChapterInfo& info, const ChapterSign& sign, Place& place) {
    NinePatch* plate = NinePatch::create("map_name_bg.png", SIGN);
    Label* name = makeLabel(info.name, 9, WHITE, SHADOW_MEDIUM, FONT_BOLD);
    place.labels.push_back(name);
    std::vector<Node*> parts{name};
    if (!sign.isOpen) parts.push_back(makeMapLock());
    Node* title = sideBySide(parts, 2);
    fitWidth(title, SIGN.width - 16);
    addAt(plate, title, {SIGN.width / 2, SIGN.height * (sign.note.empty() ? 0.5f : 0.68f)});
    if (!sign.note.empty()) {
        Label* note = makeLabel(sign.note, 7, WHITE, SHADOW_MEDIUM, FONT_NUMBER);
        place.labels.push_back(note);
        addAt(plate, note, {SIGN.width / 2, SIGN.height * 0.24f});
    }
    if (sign.isRecommended) addAt(plate, makeRockingWords(text("0344")), {SIGN.width / 2, SIGN.height + 7});
    return plate;
}

void WorldPage::light(int chapter) {
    removeChildByTag(TAG_LIGHT);
    for (const Place& place : _places)
        for (Label* label : place.labels)
            label->setColor(place.chapter == chapter ? COLOR_GREEN : place.isOpen ? WHITE : COLOR_SILVER);
    if (!hasLand(chapter)) return;
    Sprite* land = Sprite::create("map_world_select" + std::to_string(chapter) + ".png");
    land->setTag(TAG_LIGHT);
    addAt(this, land, centreOf(this), ANCHOR_CENTER, Z_LIGHT);
}

// --- There and back ---

void WorldPage::zoomInto(int chapter, std::function<void()> arrived) {
    const Vec2 corner = getLand(chapter).corner;
    // Anchor and position move together, so the page does not jump: for chapter 1 the anchor (1,
    // 1) is put on (256, 212), where that corner lies anyway. At scale 1.5 the page then reaches
    // from -128 to 256 across, and the corner stays put.
    setAnchorPoint(corner);
    setPosition(onMap(corner));
    stopAllActions();
    runAction(action::ease(Ease::Out, action::scaleTo(0.4f, 1.5f), 0.3f));
    fadeWithChildren(this, 0, 0.8f, 0);
    runAction(action::sequence({action::delay(0.8f), action::hide(), action::call(std::move(arrived))}));
}

void WorldPage::zoomOut(std::function<void()> arrived) {
    constexpr float DELAY = 0.1f;
    constexpr float SECONDS = 0.6f;
    // The anchor is still the corner set by zoomInto, so the page shrinks back the way it grew. It
    // is redrawn before arrived is called, which in WorldMap allows touches again.
    stopAllActions();
    setVisible(true);
    fadeWithChildren(this, DELAY, SECONDS, 255);
    runAction(action::sequence(
        {action::delay(DELAY), action::ease(Ease::In, action::scaleTo(SECONDS, 1), 0.4f), action::call([this, arrived] {
             refresh();
             arrived();
         })}));
}

}  // namespace game

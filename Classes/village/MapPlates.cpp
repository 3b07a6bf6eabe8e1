/*
 * Keeps the map's signs at a readable size and moves building names out of each other's way. The
 * names are held in order of height on the map; a change of zoom scales them, puts them back in
 * place and then lifts those that overlap a nearer one. Adding a sign runs the same pass with the
 * last zoom, so it fits at once.
 */
#include "village/MapPlates.h"

#include <algorithm>

#include "engine/action/Action.h"
#include "engine/render/NinePatch.h"
#include "engine/render/Sprite.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr float NAME_HEIGHT = 11;
constexpr float NAME_MARGIN = 6;
constexpr float NAME_WIDTH = 50;

// On the meadow between the dungeon gate and the frings, so that it is in sight from the start.
constexpr Vec2 HOT_TIME_PLACE{547, 443};
constexpr Size HOT_TIME{84, 28};
constexpr float HOT_TIME_TEXT = 56;
constexpr float HOT_TIME_LARGEST = 1.1f;

}  // namespace

void MapPlates::addName(const std::string& name, Vec2 place) {
    Label* label = makeLabel(name, 8);
    fitWidth(label, NAME_WIDTH);
    const float width = label->getWidth() * label->getScaleX() + 2 * NAME_MARGIN;
    auto* plate = NinePatch::create("box_building.png", {width, NAME_HEIGHT});
    addAt(plate, label, centreOf(plate));
    // Lower on the map means nearer. The new name goes before the first one that is higher and
    // after those of equal height; keepNamesApart() relies on this order.
    const auto farther = std::ranges::find_if(_names, [place](const Name& other) { return other.place.y > place.y; });
    _names.insert(farther, {addAt(this, plate, place), place});
    setPlateScale(_plateScale);
}

void MapPlates::showHotTime(const std::string& title) {
    // A sign already shown stays, even if the title differs; hideHotTime() must come first to
    // change it.
    if (_hotTime) return;
    NinePatch* paper = NinePatch::create("text_bg.png", HOT_TIME);
    _hotTime = Node::create();
    _hotTime->setContentSize(HOT_TIME);
    addAt(_hotTime, paper, centreOf(_hotTime));

    Sprite* clock = Sprite::create("icon_hottime.png");
    clock->setScale(0.6f);
    const float middle = HOT_TIME.height / 2;
    addAt(_hotTime, clock, {title.empty() ? HOT_TIME.width / 2 : 14, middle});
    Label* words =
        Label::create({.text = title, .font = FONT_BOLD, .size = 8, .color = BLACK, .box = {HOT_TIME_TEXT, 0}});
    addAt(_hotTime, words, {HOT_TIME.width - HOT_TIME_TEXT / 2 - 4, middle});
    addAt(this, _hotTime, HOT_TIME_PLACE);
    setPlateScale(_plateScale);
}

void MapPlates::hideHotTime() {
    if (_hotTime) _hotTime->removeFromParent();
    _hotTime = nullptr;
}

void MapPlates::setPlateScale(float scale) {
    _plateScale = scale;
    for (const Name& name : _names) name.plate->setScale(scale);
    keepNamesApart();
    if (_hotTime) _hotTime->setScale(std::min(scale, HOT_TIME_LARGEST));
}

// Seen from far, names that would cover each other make room: the farther one rises.
void MapPlates::keepNamesApart() {
    for (auto name = _names.begin(); name != _names.end(); ++name) {
        // Starting from the true place keeps lifts from adding up over repeated calls. The nearer
        // names have their final position by now.
        name->plate->setPosition(name->place);
        for (auto nearer = _names.begin(); nearer != name; ++nearer) {
            const Rect box = name->plate->getBoundingBox();
            const Rect other = nearer->plate->getBoundingBox();
            if (!box.intersects(other)) continue;
            // Little by little, as the names grow into each other.
            const float across = std::min(box.maxX(), other.maxX()) - std::max(box.minX(), other.minX());
            // The lift is the smaller of the overlap across and the rise that clears the other
            // name: if 8 would clear it, an overlap of 3 lifts by 3, one of 20 by the full 8.
            name->plate->setPositionY(name->plate->getPositionY() + std::min(across, other.maxY() - box.minY()));
        }
    }
}

}  // namespace game

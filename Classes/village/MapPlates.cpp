#include "village/MapPlates.h"

#include <algorithm>

#include "constants/Colours.h"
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

constexpr Vec2 HOT_TIME_PLACE{540, 502};
constexpr float HOT_TIME_LARGEST = 1.1f;
constexpr float HOT_TIME_MARGIN = 14;
constexpr float HOT_TIME_PICTURE = 0.5f;
constexpr int HOT_TIME_OPACITY = 150;

}  // namespace

void MapPlates::addName(const std::string& name, Vec2 place) {
    Label* label = makeLabel(name, 8);
    fitWidth(label, NAME_WIDTH);
    const float width = label->getWidth() * label->getScaleX() + 2 * NAME_MARGIN;
    auto* plate = NinePatch::create("box_building.png", {width, NAME_HEIGHT});
    addAt(plate, label, centreOf(plate));
    plate->setScale(_plateScale);
    _names.push_back(addAt(this, plate, place));
}

void MapPlates::showHotTime(const std::string& title) {
    if (_hotTime) return;
    Sprite* paper = Sprite::create("text_bg.png");
    const Size size = paper->getContentSize() * HOT_TIME_PICTURE;
    paper->setScale(HOT_TIME_PICTURE);
    paper->setOpacity(HOT_TIME_OPACITY);
    _hotTime = Node::create();
    _hotTime->setContentSize(size);
    addAt(_hotTime, paper, centreOf(_hotTime));

    Sprite* clock = Sprite::create("icon_hottime.png");
    clock->setScale(0.7f);
    std::vector<Node*> parts{clock};
    if (!title.empty()) parts.push_back(makeLabel(title, 10, BLACK, {}, FONT_BOLD));
    Node* line = sideBySide(parts, 3);
    fitWidth(line, size.width - 2 * HOT_TIME_MARGIN);
    addAt(_hotTime, line, centreOf(_hotTime));
    addAt(this, _hotTime, HOT_TIME_PLACE);
    setPlateScale(_plateScale);
}

void MapPlates::hideHotTime() {
    if (_hotTime) _hotTime->removeFromParent();
    _hotTime = nullptr;
}

void MapPlates::setPlateScale(float scale) {
    _plateScale = scale;
    for (Node* name : _names) name->setScale(scale);
    if (_hotTime) _hotTime->setScale(std::min(scale, HOT_TIME_LARGEST));
}

}  // namespace game

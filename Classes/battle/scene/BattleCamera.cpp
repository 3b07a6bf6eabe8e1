#include <algorithm>
#include <cmath>

#include "battle/scene/BattleLayer.h"

namespace game {
namespace {

// Half of an indicator's picture.
constexpr float INDICATOR_HALF = 8.5f;
// What the panels cover at the top and the bottom of the view.
constexpr float TOP_PANELS = 55;
constexpr float BOTTOM_PANELS = 42;

// A map that is smaller than the screen stays at its lower left.
float clampToMap(float low, float visible, float map) {
    return std::clamp(low, 0.0f, std::max(0.0f, map - visible));
}

}  // namespace

void BattleLayer::setViewUnit(const Unit* unit) {
    _viewUnit = unit ? std::optional(unit->getId()) : std::nullopt;
}

Unit* BattleLayer::getViewUnit() const {
    Unit* followed = _viewUnit ? _battle->getUnit(*_viewUnit) : nullptr;
    return followed ? followed : _battle->getMyCharacter();
}

Rect BattleLayer::getView(const Unit* unit) const {
    const Vec2 centre = unit->getParentSprite()->getPosition();
    const Size map = _bgMapLayer->getContentSize();
    return {{clampToMap(centre.x - _visibleSize.width / 2, _visibleSize.width, map.width),
             clampToMap(centre.y - _visibleSize.height / 2, _visibleSize.height, map.height)},
            _visibleSize};
}

// In whole points, so that the map's pixels stay sharp.
void BattleLayer::updateViewPoint(const Unit* unit) {
    if (!unit) return;
    const Vec2 corner = getView(unit).origin;
    const Vec2 position = _visibleOrigin - Vec2{std::trunc(corner.x), std::trunc(corner.y)};
    _bgMapLayer->setPosition(position);
    _indicatorBgLayer->setPosition(position);
}

bool BattleLayer::isExistMyView(const Unit* unit, Vec2 point) const {
    return getView(unit).contains(point);
}

void BattleLayer::replaceIndicatorPt(const Unit* unit, Vec2 point, const BCharacter* character) {
    const Rect view = getView(unit);
    const Vec2 start = unit->getParentSprite()->getPosition();
    const Vec2 way = point - start;
    // How far along the way each pair of edges lies; the nearer one is where it leaves the view.
    const auto reach = [](float from, float step, float low, float high) {
        return step == 0 ? INFINITY : ((step > 0 ? high : low) - from) / step;
    };
    const float share =
        std::min(reach(start.x, way.x, view.minX(), view.maxX()), reach(start.y, way.y, view.minY(), view.maxY()));
    if (share > 1) return;
    const Vec2 exit = start + way * share;
    character->getIndicatorSprite()->setPosition(
        std::clamp(exit.x, view.minX() + INDICATOR_HALF, view.maxX() - INDICATOR_HALF),
        std::clamp(exit.y, view.minY() + BOTTOM_PANELS + INDICATOR_HALF, view.maxY() - TOP_PANELS - INDICATOR_HALF));
}

}  // namespace game

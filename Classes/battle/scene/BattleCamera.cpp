#include "battle/scene/BattleCamera.h"

#include <algorithm>
#include <cmath>

#include "battle/model/CellPlaces.h"
#include "battle/unit/BattleData.h"
#include "battle/unit/BattleField.h"
#include "battle/unit/Hero.h"
#include "engine/base/Director.h"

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

void BattleCamera::setFollowedUnit(const Unit* unit) {
    _viewUnit = unit ? std::optional(unit->getId()) : std::nullopt;
}

const Unit* BattleCamera::getFollowedUnit() const {
    const Unit* followed = _viewUnit ? _battle.getUnit(*_viewUnit) : nullptr;
    return followed ? followed : _battle.getMyHero();
}

Rect BattleCamera::getView(const Unit* unit) const {
    const Vec2 centre = unit->getRoot()->getPosition();
    const Size map = _field.getMap()->getContentSize();
    const Size screen = Director::getInstance()->getVisibleSize();
    return {{clampToMap(centre.x - screen.width / 2, screen.width, map.width),
             clampToMap(centre.y - screen.height / 2, screen.height, map.height)},
            screen};
}

// In whole points, so that the map's pixels stay sharp.
void BattleCamera::updateViewPoint() {
    const Unit* unit = getFollowedUnit();
    if (!unit) return;
    const Vec2 corner = getView(unit).origin;
    const Vec2 position =
        Director::getInstance()->getVisibleOrigin() - Vec2{std::trunc(corner.x), std::trunc(corner.y)};
    _field.getMap()->setPosition(position);
    _field.getIndicatorLayer()->setPosition(position);
}

Cell BattleCamera::getCentreCell() const {
    const Director* director = Director::getInstance();
    const Size screen = director->getVisibleSize();
    const Vec2 centre = director->getVisibleOrigin() + Vec2{screen.width / 2, screen.height / 2};
    return cellAt(_field.getMap()->convertToNodeSpace(centre));
}

void BattleCamera::updateIndicator(Hero* hero) const {
    const Unit* unit = getFollowedUnit();
    if (hero->isMine() || !unit) return;
    const Rect view = getView(unit);
    const Vec2 point = hero->getRoot()->getPosition();
    const bool isOutside = !view.contains(point);
    hero->showIndicator(isOutside);
    if (!isOutside) return;
    const Vec2 exit = findExit(view, unit->getRoot()->getPosition(), point);
    hero->getIndicator()->setPosition(
        std::clamp(exit.x, view.minX() + INDICATOR_HALF, view.maxX() - INDICATOR_HALF),
        std::clamp(exit.y, view.minY() + BOTTOM_PANELS + INDICATOR_HALF, view.maxY() - TOP_PANELS - INDICATOR_HALF));
}

Vec2 BattleCamera::findExit(const Rect& view, Vec2 start, Vec2 point) {
    const Vec2 way = point - start;
    // How far along the way each pair of edges lies; the nearer one is where it leaves the view.
    const auto reach = [](float from, float step, float low, float high) {
        return step == 0 ? INFINITY : ((step > 0 ? high : low) - from) / step;
    };
    return start + way * std::min(reach(start.x, way.x, view.minX(), view.maxX()),
                                  reach(start.y, way.y, view.minY(), view.maxY()));
}

}  // namespace game

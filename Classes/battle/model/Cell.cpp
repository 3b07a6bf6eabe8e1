/*
 * Turns two cells into points, so that Util can measure the distance between them.
 */
#include "battle/model/Cell.h"

#include "core/Util.h"

namespace game {

int distanceInTenths(Cell a, Cell b) {
    const auto point = [](Cell cell) { return Vec2{static_cast<float>(cell.x), static_cast<float>(cell.y)}; };
    return Util::getDistanceBetweenTwoPoint(point(a), point(b));
}

}  // namespace game

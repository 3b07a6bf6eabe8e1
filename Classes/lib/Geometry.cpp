/*
 * Measures the distance and the angle between two points.
 */
#include "lib/Geometry.h"

#include <cmath>
#include <numbers>

namespace game {

int distanceInTenths(Vec2 a, Vec2 b) {
    return static_cast<int>(10 * a.distance(b));
}

float turnTowards(Vec2 from, Vec2 to) {
    const Vec2 way = to - from;
    // Straight up gives 0 - 90 = -90; results run from -270 to 90.
    return static_cast<float>(std::atan2(way.x, way.y) * 180 / std::numbers::pi - 90);
}

}  // namespace game

#include "village/MapPaths.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Clock.h"

namespace game {
namespace {

// An oval on the ground, which is seen from above and the side.
struct Oval {
    Vec2 middle;
    Vec2 reach;

    bool contains(Vec2 place) const {
        const Vec2 way = place - middle;
        return std::hypot(way.x / reach.x, way.y / reach.y) < 1;
    }
};

// As the island's picture has them.
constexpr Oval SQUARE{{545, 372}, {40, 26}};
constexpr float PATH_WIDTH = 15;
constexpr Vec2 DOOR{-8, -24};                           // of each building, from its middle
constexpr Oval IN_THE_WAY[] = {{{545, 379}, {23, 19}},  // the well, and what it hides
                               {{508, 365}, {5, 10}},
                               {{590, 361}, {5, 10}},
                               {{520, 405}, {5, 10}},
                               {{640, 327}, {5, 10}}};  // lanterns

// Where the village is busy: in sight from the start, and clear of what stands around the map.
constexpr Oval MIDDLE{{560, 345}, {150, 85}};
constexpr Oval BUILDING{{0, -10}, {36, 30}};

constexpr float STRIDE = 6;

float getDistance(Vec2 place, Vec2 from, Vec2 to) {
    const Vec2 way = to - from;
    const Vec2 off = place - from;
    const float part = std::clamp((off.x * way.x + off.y * way.y) / (way.x * way.x + way.y * way.y), 0.0f, 1.0f);
    return (off - way * part).length();
}

}  // namespace

bool MapPaths::isOpen(Vec2 place) const {
    if (!MIDDLE.contains(place)) return false;
    const auto isIn = [place](const Oval& oval) { return oval.contains(place); };
    const auto isAt = [place](Vec2 building) { return BUILDING.contains(place - building); };
    if (std::ranges::any_of(IN_THE_WAY, isIn) || std::ranges::any_of(_buildings, isAt)) return false;
    const auto leadsBy = [place](Vec2 building) {
        return getDistance(place, SQUARE.middle, building + DOOR) < PATH_WIDTH / 2;
    };
    return SQUARE.contains(place) || std::ranges::any_of(_buildings, leadsBy);
}

bool MapPaths::isWay(Vec2 from, Vec2 to) const {
    const int steps = std::max(1, static_cast<int>((to - from).length() / STRIDE));
    for (int i = 1; i <= steps; ++i)
        if (!isOpen(from + (to - from) * (static_cast<float>(i) / static_cast<float>(steps)))) return false;
    return true;
}

Vec2 MapPaths::getMiddle() {
    return SQUARE.middle - Vec2{0, SQUARE.reach.y * 0.7f};
}

Vec2 MapPaths::choosePlace() const {
    constexpr int TRIES = 200;
    for (int i = 0; i < TRIES; ++i) {
        const Vec2 place =
            MIDDLE.middle + Vec2{(2 * randomFloat() - 1) * MIDDLE.reach.x, (2 * randomFloat() - 1) * MIDDLE.reach.y};
        if (isOpen(place)) return place;
    }
    return getMiddle();
}

}  // namespace game

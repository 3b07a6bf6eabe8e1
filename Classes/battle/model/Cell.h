#pragma once

#include <cmath>
#include <cstdlib>

#include "engine/base/Types.h"
#include "lib/Game.h"
#include "lib/Geometry.h"

namespace game {

// A place on the battlefield's grid.
struct Cell {
    int x = -1;
    int y = -1;

    // Whether this is the default cell, which is nowhere.
    bool isNone() const { return x == -1 && y == -1; }
    bool operator==(const Cell&) const = default;
    Cell operator+(Cell other) const { return {x + other.x, y + other.y}; }
    Cell operator-(Cell other) const { return {x - other.x, y - other.y}; }
    Cell operator*(int factor) const { return {x * factor, y * factor}; }
};

// The straight way between two cells, times ten: a side step is 10 and a diagonal one 14.
inline int distanceInTenths(Cell a, Cell b) {
    const auto x = static_cast<float>(a.x - b.x);
    const auto y = static_cast<float>(a.y - b.y);
    return static_cast<int>(10 * std::sqrt(x * x + y * y));
}

// The step to the next cell on the way there; diagonally while both coordinates differ.
inline Cell stepTowards(Cell from, Cell to) {
    return {(to.x > from.x) - (to.x < from.x), (to.y > from.y) - (to.y < from.y)};
}

// Whether a cell lies in a unit's square: everything within `half` of its centre.
inline bool isWithin(Cell cell, Cell centre, int half) {
    return std::abs(cell.x - centre.x) <= half && std::abs(cell.y - centre.y) <= half;
}

}  // namespace game

#pragma once

#include <cmath>
#include <cstdlib>

#include "core/Game.h"
#include "engine/base/Types.h"

namespace game {

// A place on the battlefield's grid.
struct Cell {
    int x = -1;
    int y = -1;

    // The default: nowhere.
    bool isNone() const { return x == -1 && y == -1; }
    bool operator==(const Cell&) const = default;
    Cell operator+(Cell other) const { return {x + other.x, y + other.y}; }
    Cell operator-(Cell other) const { return {x - other.x, y - other.y}; }
    Cell operator*(int factor) const { return {x * factor, y * factor}; }
};

// Ten times the straight way, so that a side step is 10 and a diagonal one 14.
inline int distanceInTenths(Cell a, Cell b) {
    const auto x = static_cast<float>(a.x - b.x);
    const auto y = static_cast<float>(a.y - b.y);
    return static_cast<int>(10 * std::sqrt(x * x + y * y));
}

// To the next cell on the way there; diagonally while both differ.
inline Cell stepTowards(Cell from, Cell to) {
    return {(to.x > from.x) - (to.x < from.x), (to.y > from.y) - (to.y < from.y)};
}

// A unit's square of cells: everything within `half` of its centre.
inline bool isWithin(Cell cell, Cell centre, int half) {
    return std::abs(cell.x - centre.x) <= half && std::abs(cell.y - centre.y) <= half;
}

}  // namespace game

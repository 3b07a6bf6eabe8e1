#pragma once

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
int distanceInTenths(Cell a, Cell b);

// A unit's square of cells: everything within `half` of its centre.
inline bool isWithin(Cell cell, Cell centre, int half) {
    return std::abs(cell.x - centre.x) <= half && std::abs(cell.y - centre.y) <= half;
}

}  // namespace game

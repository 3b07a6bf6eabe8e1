#pragma once

#include <ostream>

#include "battle/model/UnitId.h"

// So that failed comparisons can be read.
namespace game {

inline void PrintTo(const Cell& cell, std::ostream* out) {
    *out << cell.x << ":" << cell.y;
}

inline void PrintTo(const UnitId& unit, std::ostream* out) {
    *out << letterOf(unit.type) << unit.no;
}

inline void PrintTo(const Hit& hit, std::ostream* out) {
    PrintTo(hit.unit, out);
    if (hit.count > 0) *out << " x" << hit.count;
}

}  // namespace game

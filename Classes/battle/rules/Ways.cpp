#include "battle/rules/Ways.h"

#include <algorithm>

#include "lib/Geometry.h"

namespace game {
namespace {

// Its two columns in full, and one cell of each of its rows: whoever comes attacks from the sides if possible.
std::vector<Cell> getApproaches(Cell centre, int radius) {
    std::vector<Cell> ring;
    for (const int side : {radius, -radius})
        for (int y = -radius; y <= radius; ++y) ring.push_back(centre + Cell{side, y});
    ring.push_back(centre + Cell{1 - radius, -radius});
    ring.push_back(centre + Cell{1 - radius, radius});
    return ring;
}

// The nearest cell of the innermost ring around the target that has one the unit may stand on.
template <class Test>
Cell findPlaceAround(Cell from, int range, Cell target, int size, const Test& isFree) {
    constexpr int RINGS = 5;
    const int distance = std::max(std::abs(from.x - target.x), std::abs(from.y - target.y));
    const int nearest = size / 2 + std::min(std::max(distance, 1), range);
    for (int radius = nearest; radius < nearest + RINGS; ++radius) {
        Cell best;
        for (const Cell cell : getApproaches(target, radius)) {
            if (cell == from) return {};
            if (!isFree(cell)) continue;
            if (best.isNone() || distanceInTenths(from, cell) < distanceInTenths(from, best)) best = cell;
        }
        if (!best.isNone()) return best;
    }
    return {};
}

}  // namespace

bool hasRoom(const BattleGrid& grid, Cell from, Cell to, int size) {
    const int half = size / 2;
    for (int x = to.x - half; x <= to.x + half; ++x) {
        for (int y = to.y - half; y <= to.y + half; ++y) {
            const Cell cell{x, y};
            if (!BattleGrid::contains(cell)) return false;
            // A unit is not in its own way.
            if (!grid.isFree(cell) && !isWithin(cell, from, half)) return false;
        }
    }
    return true;
}

Cell findApproach(const BattleGrid& grid, Cell from, int range, Cell target, int size) {
    return findPlaceAround(from, range, target, size, [&](Cell cell) { return grid.isFree(cell); });
}

Cell findRoomyApproach(const BattleGrid& grid, Cell from, int range, Cell target, int size) {
    return findPlaceAround(from, range, target, size,
                           [&](Cell cell) { return grid.isFree(cell) && hasRoom(grid, from, cell, size); });
}

Cell findPlaceToStrike(const BattleGrid& grid, const Combatant& unit, const Combatant& target, bool withSkill) {
    const Skill* skill = withSkill ? unit.getSelectedSkill() : nullptr;
    return findApproach(grid, unit.getCell(), skill ? skill->getRange() : unit.getAttackRange(), target.getCell(),
                        target.getSize());
}

}  // namespace game

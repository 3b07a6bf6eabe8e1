/*
 * Finds a unit's way over the grid and renews it when the next step is blocked.
 */
#include "battle/scene/UnitWays.h"

#include "battle/rules/Path.h"
#include "battle/rules/Ways.h"
#include "battle/unit/Unit.h"

namespace game {

std::vector<Cell> findWay(const BattleGrid& grid, const Unit& unit, Cell goal, std::optional<Cell> window) {
    std::vector<Cell> way = findStraightPath(grid, unit.getCell(), goal, unit.getSize(), window);
    // Empty means that there is no way, and the goal must not be added then.
    if (way.empty()) return way;
    // It begins where the unit stands.
    way.erase(way.begin());
    // A way of only the starting cell thus becomes the goal alone.
    way.push_back(goal);
    return way;
}

bool isNextStepFree(const BattleGrid& grid, const Unit& unit) {
    const auto& path = unit.getPath();
    return !path.empty() && hasRoom(grid, unit.getCell(), path.front(), unit.getSize());
}

bool clearWay(const BattleGrid& grid, Unit& unit, std::optional<Cell> window) {
    if (isNextStepFree(grid, unit)) return true;
    // Keeps the old goal, the last cell of the path.
    if (!unit.getPath().empty()) unit.setPath(findWay(grid, unit, unit.getPath().back(), window));
    return isNextStepFree(grid, unit);
}

}  // namespace game

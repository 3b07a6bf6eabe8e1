#include "battle/scene/UnitWays.h"

#include "battle/rules/BattleLibrary.h"
#include "battle/unit/Unit.h"

namespace game {

std::vector<Cell> findWay(const BattleGrid& grid, Unit* unit, Cell goal, Cell window, bool wholeGrid) {
    AStar& search = unit->getAStar();
    search.setEndCoord(goal);
    std::vector<Cell> way = search.getDirectPath(grid, window, unit->getCell(), unit->getSize(), wholeGrid);
    if (way.empty()) return way;
    // It begins where the unit stands.
    way.erase(way.begin());
    way.push_back(goal);
    return way;
}

bool isNextStepFree(const BattleGrid& grid, const Unit* unit) {
    const auto& path = unit->getPathList();
    return !path.empty() && BattleLibrary::isValidCoordInSize(grid, unit->getCell(), path.front(), unit->getSize());
}

bool clearWay(const BattleGrid& grid, Unit* unit, Cell window, bool wholeGrid) {
    if (isNextStepFree(grid, unit)) return true;
    if (!unit->getPathList().empty())
        unit->setPathList(findWay(grid, unit, unit->getPathList().back(), window, wholeGrid));
    return isNextStepFree(grid, unit);
}

}  // namespace game

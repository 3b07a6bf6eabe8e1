#pragma once

#include <optional>
#include <vector>

#include "battle/model/BattleGrid.h"

namespace game {

// Finds the cells that a unit walks over, from the start to beside the goal; empty when there is nothing to walk. A
// search leaves from the cells around the middle of a window only, or, without one, from any.
std::vector<Cell> findPath(const BattleGrid& grid, Cell start, Cell goal, int size, std::optional<Cell> window = {});
// Likewise, but goes straight on where it can.
std::vector<Cell> findStraightPath(const BattleGrid& grid, Cell start, Cell goal, int size,
                                   std::optional<Cell> window = {});

}  // namespace game

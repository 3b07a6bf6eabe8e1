#pragma once

#include <optional>
#include <vector>

#include "battle/model/Cell.h"

namespace game {

class BattleGrid;
class Unit;

// Finds the cells to walk, the next one first; empty without a way. Those within the window around a cell count, or
// all.
std::vector<Cell> findWay(const BattleGrid& grid, const Unit& unit, Cell goal, std::optional<Cell> window);
bool isNextStepFree(const BattleGrid& grid, const Unit& unit);
// Whether the next step is free, if need be on another way.
bool clearWay(const BattleGrid& grid, Unit& unit, std::optional<Cell> window);

}  // namespace game

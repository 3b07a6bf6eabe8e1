#pragma once

#include <vector>

#include "battle/model/BattleGrid.h"

namespace game {

// Finds a unit's way over the battlefield.
class AStar {
public:
    // Sets the goal; one outside of the grid is nowhere to go.
    void setEndCoord(Cell cell);
    // The cells from the start to beside the goal; empty when there is nothing to walk. A search leaves from cells of
    // the window around a cell only, or from any. The first way is straight where it can be.
    std::vector<Cell> getDirectPath(const BattleGrid& grid, Cell window, Cell start, int size, bool wholeGrid) const;
    std::vector<Cell> getPath(const BattleGrid& grid, Cell window, Cell start, int size, bool wholeGrid) const;

private:
    Cell _goal;
};

}  // namespace game

#pragma once

#include <array>

#include "battle/model/Cell.h"

namespace game {

// What it costs to walk over each cell of the battlefield.
class BattleGrid {
public:
    static constexpr int WIDTH = 96;
    static constexpr int HEIGHT = 69;
    static constexpr int BLOCKED = 1000;

    static bool contains(Cell cell) { return cell.x >= 0 && cell.x < WIDTH && cell.y >= 0 && cell.y < HEIGHT; }
    // What a cell costs. Outside of the grid everything is blocked, and nothing can be set.
    int getCost(Cell cell) const { return contains(cell) ? _costs[indexOf(cell)] : BLOCKED; }
    void setCost(Cell cell, int cost) {
        if (contains(cell)) _costs[indexOf(cell)] = cost;
    }
    bool isFree(Cell cell) const { return getCost(cell) < BLOCKED; }

private:
    static size_t indexOf(Cell cell) { return static_cast<size_t>(cell.y * WIDTH + cell.x); }

    std::array<int, static_cast<size_t>(WIDTH) * HEIGHT> _costs{};
};

}  // namespace game

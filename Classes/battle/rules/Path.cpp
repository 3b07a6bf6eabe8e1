#include "battle/rules/Path.h"

#include <algorithm>
#include <array>
#include <functional>

#include "battle/rules/Ways.h"
#include "lib/Geometry.h"

namespace game {
namespace {

// Cells that one search leaves at most.
constexpr int BUDGET = 1001;
constexpr int WINDOW = 15;

// One best-first search (A*). All that it needs lies in plain arrays: units search all the time.
class Search {
public:
    Search(const BattleGrid& grid, Cell goal, int size) : _grid(grid), _goal(goal), _size(size) {
        _parents.fill(UNSEEN);
    }

    std::vector<Cell> run(Cell start, Cell window, int reach) {
        enter(start, indexOf(start), 0);
        for (int pass = 0; pass < BUDGET && _openCount > 0; ++pass) {
            const uint16_t index = takeBest();
            const Cell cell = cellOf(index);
            if (cell == _goal) return trace(index);
            if (isWithin(cell, window, reach)) enterNeighbours(cell, index);
        }
        return {};
    }

private:
    static constexpr int CELLS = BattleGrid::WIDTH * BattleGrid::HEIGHT;
    static constexpr uint16_t UNSEEN = UINT16_MAX;
    // An open cell is one number, the estimated length of the way before the order of arrival: of equal ones the first
    // to come is the first to go.
    static constexpr int ORDER_BITS = 13;
    static_assert(CELLS < 1 << ORDER_BITS);

    static uint16_t indexOf(Cell cell) { return static_cast<uint16_t>(cell.y * BattleGrid::WIDTH + cell.x); }
    static Cell cellOf(uint16_t index) { return {index % BattleGrid::WIDTH, index / BattleGrid::WIDTH}; }

    void enter(Cell cell, uint16_t parent, int way) {
        const uint16_t index = indexOf(cell);
        _parents[index] = parent;
        _ways[index] = static_cast<uint16_t>(way);
        _arrivals[_arrivalCount] = index;
        const int estimate = way + distanceInTenths(cell, _goal);
        _open[_openCount++] = static_cast<uint32_t>(estimate << ORDER_BITS | _arrivalCount++);
        std::push_heap(_open.begin(), _open.begin() + _openCount, std::greater<>());
    }

    uint16_t takeBest() {
        std::pop_heap(_open.begin(), _open.begin() + _openCount, std::greater<>());
        return _arrivals[_open[--_openCount] & ((1 << ORDER_BITS) - 1)];
    }

    void enterNeighbours(Cell cell, uint16_t index) {
        for (int y = -1; y <= 1; ++y) {
            for (int x = -1; x <= 1; ++x) {
                const Cell next = cell + Cell{x, y};
                if (!BattleGrid::contains(next) || _parents[indexOf(next)] != UNSEEN) continue;
                if (!hasRoom(_grid, cell, next, _size)) continue;
                enter(next, index, _ways[index] + (x != 0 && y != 0 ? 14 : 10));
            }
        }
    }

    // The start is its own parent; the goal is left out.
    std::vector<Cell> trace(uint16_t index) const {
        std::vector<Cell> path;
        while (_parents[index] != index) {
            index = _parents[index];
            path.push_back(cellOf(index));
        }
        std::reverse(path.begin(), path.end());
        return path;
    }

    const BattleGrid& _grid;
    Cell _goal;
    int _size;
    std::array<uint16_t, CELLS> _parents;
    std::array<uint16_t, CELLS> _ways;
    std::array<uint16_t, CELLS> _arrivals;
    std::array<uint32_t, CELLS> _open;
    int _arrivalCount = 0;
    int _openCount = 0;
};

}  // namespace

std::vector<Cell> findPath(const BattleGrid& grid, Cell start, Cell goal, int size, std::optional<Cell> window) {
    if (start == goal || !BattleGrid::contains(start) || !BattleGrid::contains(goal)) return {};
    Search search(grid, goal, size);
    return window ? search.run(start, *window, WINDOW) : search.run(start, start, BattleGrid::WIDTH);
}

std::vector<Cell> findStraightPath(const BattleGrid& grid, Cell start, Cell goal, int size,
                                   std::optional<Cell> window) {
    if (!BattleGrid::contains(start) || !BattleGrid::contains(goal)) return {};
    std::vector<Cell> path;
    for (Cell cell = start; cell != goal;) {
        path.push_back(cell);
        const Cell next = cell + stepTowards(cell, goal);
        // Towards a blocked goal there is no way around: the unit goes as far as it gets.
        if (grid.isFree(goal) && !hasRoom(grid, cell, next, size)) return findPath(grid, start, goal, size, window);
        cell = next;
    }
    return path;
}

}  // namespace game

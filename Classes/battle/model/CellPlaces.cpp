/*
 * Converts between grid cells and points on the battle's map. A step in x goes 16 right and 14 up,
 * a step in y 16 left and 14 up, so cells appear as diamonds; cellAt solves these two equations
 * backwards, and touchedCell refines its answer.
 */
#include "battle/model/CellPlaces.h"

#include "battle/model/BattleGrid.h"
#include "engine/base/Director.h"

namespace game {
namespace {

constexpr Vec2 HALF_CELL{16, 14};
constexpr float GRID_BOTTOM = -952;

// The screen point of cell (0, 0) stands in the middle of what the device shows.
float getMiddle() {
    const Director* director = Director::getInstance();
    return director->getVisibleSize().width * 0.5f + director->getVisibleOrigin().x;
}

int truncated(float coordinate) {
    // The way to the screen and back may lose a hair.
    constexpr float ROUNDING = 1e-3f;
    // The cast cuts towards zero, so 2.9999 would become 2; nudged away from zero first, it
    // becomes 3.
    return static_cast<int>(coordinate + std::copysign(ROUNDING, coordinate));
}

}  // namespace

Vec2 positionOf(Cell cell) {
    return {static_cast<float>(cell.x - cell.y) * HALF_CELL.x + getMiddle(),
            static_cast<float>(cell.x + cell.y) * HALF_CELL.y + GRID_BOTTOM};
}

Cell cellAt(Vec2 point) {
    const float right = (point.x - getMiddle()) / HALF_CELL.x;
    const float up = (point.y - GRID_BOTTOM) / HALF_CELL.y;
    // In half cells, right is x - y and up is x + y. For cell (3, 1) they are 2 and 4, which gives
    // (4 + 2) / 2 = 3 and (4 - 2) / 2 = 1.
    return {truncated((up + right) / 2), truncated((up - right) / 2)};
}

Cell touchedCell(Vec2 point) {
    const Cell corner = cellAt(point);
    Cell nearest;
    float shortest = HALF_CELL.x + HALF_CELL.y;
    // cellAt rounds down, so the nearest middle may also belong to one of the three neighbours
    // above.
    for (const Cell offset : {Cell{0, 0}, Cell{0, 1}, Cell{1, 0}, Cell{1, 1}}) {
        const Cell cell = corner + offset;
        const Vec2 way = positionOf(cell) - point;
        const float distance = std::abs(way.x) + std::abs(way.y);
        const bool isInside = std::abs(way.x) <= HALF_CELL.x && std::abs(way.y) <= HALF_CELL.y;
        if (!isInside || distance >= shortest || !BattleGrid::contains(cell)) continue;
        shortest = distance;
        nearest = cell;
    }
    return nearest;
}

}  // namespace game

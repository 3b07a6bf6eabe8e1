/*
 * Builds the lists of cells that skills cover, from an Aim alone. Squares are the base:
 * squareAround lists one, and squareWhere thins it by a test on the offset from its centre, which
 * gives rings, frames, halves and cones. Lines and sweeps advance from the caster step by step
 * instead. Apart from sweepOnGround, nothing here looks at the ground, so lists may hold cells
 * that are blocked or off the grid, and callers filter them.
 */
#include "battle/rules/SkillShapes.h"

#include <algorithm>

namespace game {
namespace {

constexpr Cell DIAGONALS[] = {{1, 1}, {-1, -1}, {1, -1}, {-1, 1}};
constexpr Cell STRAIGHTS[] = {{0, 1}, {0, -1}, {1, 0}, {-1, 0}};

void append(Cells& cells, const Cells& more) {
    cells.insert(cells.end(), more.begin(), more.end());
}

template <class Test>
Cells squareWhere(Cell centre, int half, const Test& test) {
    Cells cells = squareAround(centre, half);
    // The test is given the offset from the centre, not the cell itself.
    std::erase_if(cells, [&](Cell cell) { return !test(cell - centre); });
    return cells;
}

int ringOf(Cell offset) {
    // The larger of the two distances, so all cells with the same number form a square ring.
    return std::max(std::abs(offset.x), std::abs(offset.y));
}

Cells everySecondRing(const Aim& aim, int first) {
    return squareWhere(aim.at, aim.half + aim.blast, [&](Cell offset) {
        const int ring = ringOf(offset) - aim.half;
        // The middle square stays in either way. With half 1 and blast 4, odd rings are the cells
        // 2 and 4 away from the centre, and even ones those 3 and 5 away.
        return ring <= 0 || ring % 2 == first % 2;
    });
}

Cells cross(const Aim& aim, const Cell (&steps)[4]) {
    Cells cells = squareAround(aim.at, aim.half);
    // Squares are 2 * half + 1 wide and set that far apart, so they touch without overlapping.
    // Half 1 gives centres 3 apart and 45 cells in all.
    for (const Cell step : steps) append(cells, squareAround(aim.at + step * (2 * aim.half + 1), aim.half));
    return cells;
}

}  // namespace

Aim Aim::create(Cell from, int half, Cell at, int range, int blast) {
    // Loops here grow with range, blast and distance, so all of them are kept to a few grid
    // widths. Cells may still lie up to one width outside the grid.
    constexpr int FAR = BattleGrid::WIDTH;
    const auto near = [](Cell cell) {
        return Cell{std::clamp(cell.x, -FAR, 2 * FAR), std::clamp(cell.y, -FAR, 2 * FAR)};
    };
    return {near(from), half, near(at), std::clamp(range, 0, FAR), std::clamp(blast, 0, FAR)};
}

// --- Squares ---

Cells squareAround(Cell centre, int half) {
    Cells cells;
    // Half 1 gives 9 cells and half 0 just the centre. A negative half gives none, which
    // coneFromTarget relies on.
    for (int x = centre.x - half; x <= centre.x + half; ++x)
        for (int y = centre.y - half; y <= centre.y + half; ++y) cells.push_back({x, y});
    return cells;
}

Cells squareAroundTarget(const Aim& aim) {
    return squareAround(aim.at, aim.blast);
}

Cells wideSquareAroundTarget(const Aim& aim) {
    return squareAround(aim.at, aim.half + aim.blast);
}

Cells ringAround(Cell centre, int radius) {
    Cells cells;
    Cell cell = centre + Cell{radius, radius};
    for (const Cell step : {Cell{0, -1}, Cell{-1, 0}, Cell{0, 1}, Cell{1, 0}}) {
        // Each side stops one short of its last corner, where the next side begins, so no cell
        // comes twice. Radius 2 gives 4 * 4 = 16 cells, and radius 0 none.
        for (int i = 0; i < 2 * radius; ++i) {
            cells.push_back(cell);
            cell = cell + step;
        }
    }
    return cells;
}

Cells frameAroundCaster(const Aim& aim) {
    const int reach = aim.half + aim.range;
    // The blast is the frame's thickness, counted inwards from its outer edge. Half 1, range 4 and
    // blast 2 keep the rings 4 and 5 away.
    return squareWhere(aim.from, reach, [&](Cell offset) { return ringOf(offset) > reach - aim.blast; });
}

Cells halfTowardsTarget(const Aim& aim) {
    const Cell step = aim.getStep();
    if (step == Cell{0, 0}) return squareAround(aim.from, aim.half);
    // Reaches one cell beyond the caster's edge, whatever the blast. The sum is 0 straight to the
    // sides, so those cells belong to the half: half 1 gives 15 of the 25 cells.
    return squareWhere(aim.from, aim.half + 1,
                       [step](Cell offset) { return offset.x * step.x + offset.y * step.y >= 0; });
}

Cells oddRings(const Aim& aim) {
    return everySecondRing(aim, 1);
}

Cells evenRings(const Aim& aim) {
    return everySecondRing(aim, 2);
}

Cells diagonalCross(const Aim& aim) {
    return cross(aim, DIAGONALS);
}

Cells uprightCross(const Aim& aim) {
    return cross(aim, STRAIGHTS);
}

Cells starAround(Cell centre) {
    Cells cells;
    for (const int distance : {1, 2})
        for (const Cell step : {Cell{0, -1}, Cell{0, 1}, Cell{-1, 0}, Cell{1, 0}})
            cells.push_back(centre + step * distance);
    return cells;
}

Cells anchorsAroundTarget(const Aim& aim) {
    Cells cells;
    for (const auto& steps : {DIAGONALS, STRAIGHTS})
        for (int i = 0; i < 4; ++i) cells.push_back(aim.at + steps[i] * (aim.half + aim.range - 1));
    return cells;
}

// --- Lines ---

Cells ray(Cell from, Cell step, int half, int length) {
    Cells cells;
    // Starts just beyond the edge: half 1 and length 3 give the cells 2, 3 and 4 steps away.
    for (int i = 1; i <= length; ++i) cells.push_back(from + step * (half + i));
    return cells;
}

Cells wallAtTarget(const Aim& aim) {
    const Cell way = aim.getStep();
    // At a right angle to the way: {1, 0} gives {0, 1}, and {1, 1} gives {-1, 1}. Without any way,
    // the wall runs along y.
    const Cell along = way.y == 0 ? Cell{0, 1} : Cell{way.x == 0 ? 1 : -way.x * way.y, way.x == 0 ? 0 : 1};
    Cells cells;
    for (int i = -aim.blast; i <= aim.blast; ++i) cells.push_back(aim.at + along * i);
    return cells;
}

Cells coneFromTarget(const Aim& aim) {
    const Cell step = aim.getStep();
    if (step == Cell{0, 0}) return {};
    const bool isDiagonal = step.x != 0 && step.y != 0;
    // Straight on, blast 3 gives rows of 1, 3 and 5 cells, 9 in all. Diagonally it is a triangle
    // of 4 + 3 + 2 + 1 = 10 cells, as the length is one more.
    const int length = isDiagonal ? aim.blast + 1 : aim.blast;
    return squareWhere(aim.at, length - 1, [&](Cell offset) {
        const int x = offset.x * step.x;
        const int y = offset.y * step.y;
        if (isDiagonal) return x >= 0 && y >= 0 && x + y < length;
        return step.x == 0 ? std::abs(offset.x) <= y : std::abs(offset.y) <= x;
    });
}

Cells fiveAroundTarget(const Aim& aim) {
    const int reach = aim.half + aim.range;
    // Half 1 and range 2 give a reach of 3, and so {3, 3}, {-2, 3}, {3, -2}, {-3, -1} and {-1,
    // -3}.
    const Cell offsets[] = {
        {reach, reach}, {1 - reach, reach}, {reach, 1 - reach}, {-reach, -aim.half}, {-aim.half, -reach}};
    Cells cells;
    for (const Cell offset : offsets) cells.push_back(aim.at + offset);
    return cells;
}

// --- What a wide unit sweeps ---

std::array<Row, 3> frontRows(Cell lead, Cell step, int half) {
    // On a straight step the lead is the middle of the front row; on a diagonal one it is the
    // leading corner.
    if (step.x == 0 || step.y == 0) {
        const Cell along = step.x == 0 ? Cell{1, 0} : Cell{0, 1};
        return {Row{lead - along * half, along, 2 * half + 1}, {}, {}};
    }
    const Cell back{-step.x, 0};
    const Cell down{0, -step.y};
    // The corner has a row of its own, so the two arms of 2 * half cells don't repeat it.
    return {Row{lead, back, 1}, Row{lead + back, back, 2 * half}, Row{lead + down, down, 2 * half}};
}

Cells frontOf(Cell lead, Cell step, int half) {
    Cells cells;
    for (const Row& row : frontRows(lead, step, half))
        for (int i = 0; i < row.length; ++i) cells.push_back(row[i]);
    return cells;
}

std::vector<BlastCell> sweep(const Aim& aim, int half, float delay) {
    const Cell step = aim.getStep();
    std::vector<BlastCell> cells;
    // Leads run from just beyond the caster's edge up to the aimed distance: distance 5 and half 1
    // give the steps 2 to 5. The parameter half sets only the width.
    for (int i = 1; i <= aim.getDistance() - aim.half; ++i)
        for (const Cell cell : frontOf(aim.from + step * (aim.half + i), step, half))
            cells.push_back({cell, static_cast<float>(i - 1) * delay});
    return cells;
}

std::vector<BlastCell> sweepOnGround(const BattleGrid& grid, const Aim& aim, int half, float delay) {
    const Cell step = aim.getStep();
    const bool isDiagonal = step.x != 0 && step.y != 0;
    std::vector<BlastCell> cells = sweep(aim, half, delay);
    std::erase_if(cells, [&](const BlastCell& blast) {
        // On a diagonal sweep the leading corners stay in even where the ground is blocked; only
        // the cells of the arms are tested.
        const bool isCorner = isDiagonal && blast.cell == aim.from + step * std::abs(blast.cell.x - aim.from.x);
        return !isCorner && !grid.isFree(blast.cell);
    });
    return cells;
}

Cells sweptSquares(const Aim& aim) {
    const Cell step = aim.getStep();
    const bool isDiagonal = step.x != 0 && step.y != 0;
    if (step == Cell{0, 0}) return squareAround(aim.from, aim.half);
    Cells cells;
    if (isDiagonal)
        for (int i = 1; i <= aim.blast; ++i) append(cells, squareAround(aim.from + step * i, aim.half));
    else
        for (int i = 0; i <= aim.getDistance(); ++i) append(cells, frontOf(aim.from + step * i, step, aim.half));
    return cells;
}

}  // namespace game

#pragma once

#include <array>
#include <vector>

#include "battle/model/BattleGrid.h"
#include "battle/model/UnitId.h"

namespace game {

// The areas of skills and special attacks. What is marked while a unit casts and what is struck when the skill lands
// are the same cells, from here. Some may lie outside of the battlefield or in its walls: whoever asks keeps what suits
// them.

using Cells = std::vector<Cell>;

// Where a skill is cast from and at.
struct Aim {
    // Makes an aim from the server's numbers; what lies far outside of the battlefield comes nearer.
    static Aim create(Cell from, int half, Cell at, int range, int blast);

    Cell from;
    // The caster's half size: it covers the square of cells around `from`.
    int half = 0;
    Cell at;
    // How far the skill goes, and how far its blast.
    int range = 0;
    int blast = 0;

    Cell getStep() const { return stepTowards(from, at); }
    // How many steps it is to the target, along the rows where both ways differ.
    int getDistance() const { return std::abs(at.y != from.y ? at.y - from.y : at.x - from.x); }
};

// --- Squares ---
Cells squareAround(Cell centre, int half);
Cells squareAroundTarget(const Aim& aim);
// The blast around a target as large as the caster, beside which it begins.
Cells wideSquareAroundTarget(const Aim& aim);
// The cells around a square, from its upper right corner downwards and round.
Cells ringAround(Cell centre, int radius);
// The edge of all that the caster reaches, as wide as the blast.
Cells frameAroundCaster(const Aim& aim);
// Half of the cells around the caster and its own: those on the target's side.
Cells halfTowardsTarget(const Aim& aim);
// The target's cell and every second ring around it.
Cells oddRings(const Aim& aim);
Cells evenRings(const Aim& aim);
// A cross of squares as large as the caster: one in the middle, the others diagonally, or straight, beside it.
Cells diagonalCross(const Aim& aim);
Cells uprightCross(const Aim& aim);
// A star of two cells to each side, the nearer ones first.
Cells starAround(Cell centre);
// The middles of the eight squares that surround the target at the skill's range.
Cells anchorsAroundTarget(const Aim& aim);

// --- Lines ---
// A line that goes straight on from the caster's edge.
Cells ray(Cell from, Cell step, int half, int length);
// A wall that stands at the target, across the way to it.
Cells wallAtTarget(const Aim& aim);
// A cone that grows wider with each step behind the target.
Cells coneFromTarget(const Aim& aim);
Cells fiveAroundTarget(const Aim& aim);

// --- What a wide unit sweeps ---
// Cells beside each other in a row.
struct Row {
    Cell first;
    Cell step;
    int length = 0;

    Cell operator[](int index) const { return first + step * index; }
};
// The foremost cells of a square that moves by `step`: a row with `lead` in its middle, or, diagonally, the corner
// `lead` and the two rows that go back from it.
std::array<Row, 3> frontRows(Cell lead, Cell step, int half);
Cells frontOf(Cell lead, Cell step, int half);
// The fronts on the way from the caster's edge to the target, one `delay` after the other.
std::vector<BlastCell> sweep(const Aim& aim, int half, float delay);
// A sweep without what walls stop; the corners that lead a diagonal one go through them.
std::vector<BlastCell> sweepOnGround(const BattleGrid& grid, const Aim& aim, int half, float delay);
// All cells that the caster covers on its way.
Cells sweptSquares(const Aim& aim);

}  // namespace game

#pragma once

#include <array>

#include "battle/model/Cell.h"

namespace game {

// Where a unit looks: clockwise on the screen, beginning upwards. Stepping that way adds `STEPS[direction]`.
using Direction = int;
inline constexpr std::array<Cell, 8> STEPS{{{1, 1}, {1, 0}, {1, -1}, {0, -1}, {-1, -1}, {-1, 0}, {-1, 1}, {0, 1}}};

// Where a unit looks as it steps to the next cell, by what is seen on the screen; as before when it stays.
Direction directionOfStep(Direction current, Cell from, Cell to);
// The direction of a way on the screen.
Direction directionOfWay(Direction current, Vec2 way);
// Where a unit looks to face a target. It turns only when the target leaves the band of cells that it covers.
Direction directionTo(Direction current, Cell from, Cell to, int halfSize);

}  // namespace game

#pragma once

#include "battle/model/Cell.h"

namespace game {

// Where the cells lie on the battle's map, which is seen from the side.

// The middle of a cell.
Vec2 positionOf(Cell cell);
// The cell whose middle lies at a point or next below it.
Cell cellAt(Vec2 point);
// The cell whose middle is nearest, as a finger means it; none outside of the battlefield.
Cell touchedCell(Vec2 point);

}  // namespace game

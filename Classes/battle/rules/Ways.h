#pragma once

#include "battle/model/BattleGrid.h"
#include "battle/model/Combatant.h"

namespace game {

// Where units can stand, and where they go to strike somebody.

// Whether a unit of that size that stands on `from` may stand on `to`.
bool hasRoom(const BattleGrid& grid, Cell from, Cell to, int size);

// Where a unit goes to reach a target of that size; nowhere when it stands there already, or can't.
Cell findApproach(const BattleGrid& grid, Cell from, int range, Cell target, int size);
// Likewise, with room for a unit as large as its target.
Cell findRoomyApproach(const BattleGrid& grid, Cell from, int range, Cell target, int size);
// Where a unit goes to attack, or to use its selected skill.
Cell findPlaceToStrike(const BattleGrid& grid, const Combatant& unit, const Combatant& target, bool withSkill);

}  // namespace game

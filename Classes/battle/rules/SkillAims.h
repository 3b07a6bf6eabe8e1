#pragma once

#include "battle/model/BattleGrid.h"
#include "battle/model/Combatant.h"

namespace game {

// Where a monster aims its selected skill; nowhere when it can't.
Cell aimSelectedSkill(const BattleGrid& grid, const Combatant& monster, const Combatant* target);

}  // namespace game

#pragma once

#include "battle/model/BattleGrid.h"
#include "battle/model/Combatant.h"

namespace game {

// The cells within its reach that a hero can aim a skill at.
enum class AimedCells { Any, Free, OtherFree, StraightAhead };
struct CellRule {
    int skillNo;
    AimedCells marked;    // on the cast board
    AimedCells accepted;  // when one of those is touched: somebody may have come there meanwhile
};
const CellRule& findCellRule(int skillNo);

// Where a monster aims its selected skill; nowhere when it can't.
Cell aimSelectedSkill(const BattleGrid& grid, const Combatant& monster, const Combatant* target);

}  // namespace game

#pragma once

#include <vector>

#include "battle/model/Battleground.h"

namespace game {

// Where a landed skill's blast is drawn.
enum class BlastPlace { Nowhere, OnUnits, OnCells };

struct SkillResult {
    BlastPlace place = BlastPlace::Nowhere;
    // Those on whom the skill is seen, and of whom the server hears.
    std::vector<RefPtr<Combatant>> struck;
    std::vector<Hit> hits;
    // Which cells its blast covers.
    std::vector<BlastCell> cells;
};

// Tells whom a landing skill strikes, and where. It is aimed at a unit or else a cell.
SkillResult landSkill(const Battleground& ground, const Skill& skill, Combatant& caster, Combatant* target, Cell cell);

}  // namespace game

#pragma once

#include <vector>

#include "battle/model/Battleground.h"

namespace game {

// A normal attack that has arrived at a unit or else a cell.
struct NormalAttack {
    const Battleground& ground;
    const Combatant& attacker;
    Combatant* target = nullptr;
    Cell cell;
};

struct NormalAttackResult {
    std::vector<RefPtr<Combatant>> struck;
    std::vector<BlastCell> cells;
};

// Tells whom a normal attack strikes, and where it is seen. That of some bosses strikes more than its target.
NormalAttackResult landNormalAttack(const NormalAttack& attack);

}  // namespace game

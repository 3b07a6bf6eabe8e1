/*
 * Splits the combatants into two sides and tells whether a cell is occupied, all from the list
 * that a subclass supplies through getCombatants.
 */
#include "battle/model/Battleground.h"

#include <algorithm>

namespace game {

std::vector<Combatant*> Battleground::getCombatantsOnSideOf(UnitId id) const {
    // A hero id from slot 5 on belongs to the other side, so its companions are found among the
    // monsters.
    return getCombatants(isOnPlayersSide(id) ? UnitType::Hero : UnitType::Monster);
}

std::vector<Combatant*> Battleground::getCombatantsAgainst(UnitId id) const {
    return getCombatants(isOnPlayersSide(id) ? UnitType::Monster : UnitType::Hero);
}

bool Battleground::isTaken(Cell cell) const {
    const std::vector<Combatant*> all = getCombatants(UnitType::None);
    return std::any_of(all.begin(), all.end(),
                       [cell](const Combatant* one) { return !one->isDead() && one->covers(cell); });
}

}  // namespace game

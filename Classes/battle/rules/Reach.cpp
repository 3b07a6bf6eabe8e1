/*
 * Answers who is an enemy and who is within reach by comparing sides and centre cells. Each wider
 * test adds half sizes and hands on to a narrower one, where null ends in false.
 */
#include "battle/rules/Reach.h"

#include "battle/model/Battleground.h"

namespace game {

bool isEnemy(const Combatant* a, const Combatant* b) {
    return a && isEnemy(a->getId(), b);
}

bool isEnemy(UnitId a, const Combatant* b) {
    return a.type != UnitType::None && b &&
           Battleground::isOnPlayersSide(a) != Battleground::isOnPlayersSide(b->getId());
}

bool isInRange(int range, Cell cell, const Combatant* target) {
    // The limit grows by the target's half size, so its edge counts. With range 2 and both half
    // sizes 1, centres may be 4 apart.
    return target && isWithin(target->getCell(), cell, range + target->getHalfSize());
}

bool isInRange(int range, const Combatant* unit, const Combatant* target) {
    return unit && isInRange(unit->getHalfSize() + range, unit->getCell(), target);
}

bool isInAttackRange(const Combatant* unit, const Combatant* target) {
    return unit && isInRange(unit->getAttackRange(), unit, target);
}

std::vector<Hit> findHits(int range, Cell cell, const std::vector<Combatant*>& units, bool withDead) {
    std::vector<Hit> hits;
    for (const Combatant* unit : units)
        if (isInRange(range, cell, unit) && (withDead || !unit->isDead())) hits.push_back({unit->getId()});
    return hits;
}

}  // namespace game

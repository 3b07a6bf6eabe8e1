#pragma once

#include <vector>

#include "battle/model/Combatant.h"
#include "lib/Geometry.h"

namespace game {

// Who is whose enemy, and who reaches whom. A unit is reached when its square of cells is touched. Null reaches nobody
// and is nobody's enemy.

bool isEnemy(const Combatant* a, const Combatant* b);
bool isEnemy(UnitId a, const Combatant* b);

bool isInRange(int range, Cell cell, const Combatant* target);
// Whether a target is in range, counted from the unit's edge.
bool isInRange(int range, const Combatant* unit, const Combatant* target);
bool isInAttackRange(const Combatant* unit, const Combatant* target);

// The units in range of a cell, as they are reported to the server.
std::vector<Hit> findHits(int range, Cell cell, const std::vector<Combatant*>& units, bool withDead);

// The nearest and the farthest of the living whom a unit reaches; null when there is none.
template <class T>
T* findNearest(int range, const Combatant* unit, const std::vector<T*>& others) {
    T* nearest = nullptr;
    int shortest = 1000;
    for (T* other : others) {
        if (!isInRange(range, unit, other) || other->isDead()) continue;
        const int distance = distanceInTenths(unit->getCell(), other->getCell());
        if (distance >= shortest) continue;
        shortest = distance;
        nearest = other;
    }
    return nearest;
}

template <class T>
T* findFarthest(int range, const Combatant* unit, const std::vector<T*>& others) {
    T* farthest = nullptr;
    int longest = -1;
    for (T* other : others) {
        if (!isInRange(range, unit, other) || other->isDead()) continue;
        const int distance = distanceInTenths(unit->getCell(), other->getCell());
        if (distance <= longest) continue;
        longest = distance;
        farthest = other;
    }
    return farthest;
}

}  // namespace game

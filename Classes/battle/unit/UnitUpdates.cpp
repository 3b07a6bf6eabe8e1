/*
 * Passes a unit's first buffs to updateBuff() one by one, emptying the unit's list beforehand so
 * that a second call applies nothing twice.
 */
#include "battle/unit/UnitUpdates.h"

#include <utility>

#include "battle/unit/Unit.h"

namespace game {

void UnitUpdates::applyFirstBuffs(Unit* unit) {
    const JsonDocument buffs = std::exchange(unit->getFirstBuffs(), {});
    for (const JsonView buff : buffs) updateBuff(unit, Buff::create(buff));
}

}  // namespace game

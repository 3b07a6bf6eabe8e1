/*
 * Takes the buffs stored with a unit out of it, then applies them; a second call finds none.
 */
#include "battle/unit/BattleField.h"

#include <utility>

#include "battle/unit/Unit.h"

namespace game {

void BattleField::applyFirstBuffs(Unit* unit) {
    const JsonDocument buffs = std::exchange(unit->getTempBuffJson(), {});
    for (const JsonView buff : buffs) updateBuff(unit, Buff::create(buff));
}

}  // namespace game

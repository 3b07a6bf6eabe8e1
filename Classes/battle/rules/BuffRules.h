#pragma once

#include "battle/model/Combatant.h"

namespace game {

// What a unit's buffs let it do. Null can do nothing.

// Whether the player's touches reach it.
bool canTakeOrders(const Combatant* unit);
// Whether it may strike now: it rests between two blows.
bool canAttack(const Combatant* unit);
bool canMove(const Combatant* unit);
bool canUseSkill(const Combatant* unit, const Skill* skill);
bool canUseItem(const Combatant* unit);

}  // namespace game

#pragma once

#include "battle/model/Combatant.h"

namespace game {

// How many seconds an attack, a cast and a step to the next cell take, from the speed that a unit has before its buffs.
float secondsOfAttack(const Combatant& unit, int speed, const BuffList& buffs);
float secondsOfCast(int speed, float castTime, const BuffList& buffs);
float secondsOfStep(int speed, const BuffList& buffs);

}  // namespace game

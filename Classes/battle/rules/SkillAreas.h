#pragma once

#include "battle/model/Battleground.h"

namespace game {

// Whom charges and wide skills reach.

// Whether a charging unit may take one more step.
bool canCharge(const Battleground& ground, UnitId unit, int half, Cell cell, Direction direction);
// How far the liberty skill, which strikes everybody around, looks for them.
int getLibertyRange(const Skill& skill);

// Whether a skill aimed at a cell reaches the target.
bool isInArea(int skillNo, int reach, Cell aim, const Combatant& caster, const Combatant& target);
bool isInCross(int skillNo, Cell aim, const Combatant& caster, const Combatant& target);
bool isInCharge(Cell aim, const Combatant& caster, const Combatant& target);
// How many of the waves that roll on from the caster reach the target.
int countWaves(int length, const Combatant& caster, const Combatant& target);

}  // namespace game

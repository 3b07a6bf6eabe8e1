#pragma once

#include <vector>

#include "battle/model/UnitId.h"

namespace game {

class Buff;
class Unit;

// Tells whom the end of a mark reaches, which on the owner's client strikes them. Other buffs reach nobody.
std::vector<Hit> strikeWithMark(Unit& marked, const Buff& mark);

}  // namespace game

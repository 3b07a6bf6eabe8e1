#pragma once

#include "engine/base/Types.h"
#include "lib/Game.h"

namespace game {

// The distance in tenths of a point, as ranges are compared.
int distanceInTenths(Vec2 a, Vec2 b);
// The direction from one point to another, as a node turns: 0 to the right, 90 downwards.
float turnTowards(Vec2 from, Vec2 to);

}  // namespace game

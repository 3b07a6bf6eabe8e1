#pragma once

#include <vector>

#include "lobby/WorldMap.h"
#include "model/Fring.h"

namespace game {

// The sign at a dungeon on the frings' map: what happens there, and the frings that hop about or wait with a chest.
DungeonSign describeForFrings(const Dungeon& dungeon, const std::vector<RefPtr<Fring>>& frings);

}  // namespace game

#pragma once

#include <string>
#include <vector>

#include "battle/model/Battleground.h"
#include "battle/model/TileObject.h"

namespace game {

// A tile object's tick, as it is reported to the server.
struct TileImpact {
    std::string tileObjectKey;
    TileObject::Type type = TileObject::Type::Other;
    UnitId sender;
    int skillNo = 0;
    std::vector<Hit> hits;
};

// Tells whom something that lies on the ground acts on now.
TileImpact strikeAround(const Battleground& ground, const TileObject& object);

}  // namespace game

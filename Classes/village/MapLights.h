#pragma once

#include "engine/scene/Node.h"
#include "lib/Game.h"

namespace game {

// The lights that come and go in the village's trees, and the sparks that rise from the dungeon gate.
class MapLights : public Node {
public:
    static MapLights* create() { return make<MapLights>(); }
    bool init() override;
};

}  // namespace game

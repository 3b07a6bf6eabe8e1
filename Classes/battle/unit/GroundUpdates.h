#pragma once

#include <string>

namespace game {

class TileObject;

// Applies what is said about the objects that lie on the ground.
class GroundUpdates {
public:
    virtual ~GroundUpdates() = default;

    // Lays an object down or takes it away, as its kind says.
    virtual void updateTileObject(TileObject* object) = 0;
    virtual void beginIntervalTileAnimation(const std::string& key, float interval, float duration) = 0;
};

}  // namespace game

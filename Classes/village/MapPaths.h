#pragma once

#include <vector>

#include "engine/base/Types.h"
#include "lib/Game.h"

namespace game {

// Where people can stroll on the village's island: on the square and the paths that lead from it to the buildings.
// Nobody can stand in or right behind a building.
class MapPaths {
public:
    explicit MapPaths(std::vector<Vec2> buildings) : _buildings(std::move(buildings)) {}

    bool isOpen(Vec2 place) const;
    // Whether the straight way from one place to another is open all along.
    bool isWay(Vec2 from, Vec2 to) const;
    // Any open place.
    Vec2 choosePlace() const;
    // The place in front of the well on the square.
    static Vec2 getMiddle();

private:
    std::vector<Vec2> _buildings;
};

}  // namespace game

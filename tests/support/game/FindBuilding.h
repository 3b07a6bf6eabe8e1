#pragma once

#include "engine/base/Director.h"
#include "engine/scene/Layer.h"
#include "support/FindText.h"
#include "village/Building.h"
#include "village/MapBuildings.h"

namespace game {

// A building of the village that is open; null without one.
inline Building* findBuilding(int structureNo) {
    const auto* buildings = findBelow<MapBuildings>(Director::getInstance()->getRunningScene());
    return buildings ? buildings->find(structureNo) : nullptr;
}

}  // namespace game

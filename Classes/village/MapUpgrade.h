#pragma once

namespace game {

class Building;

// Celebrates a building's new grade on the village's map: the village darkens, light gathers on the old building, and
// the new one appears in it.
void showUpgrade(Building* building);

}  // namespace game

#pragma once

namespace game {

class Building;

// Raises a building of the village's map by a grade: the village darkens, light gathers on the old building, and the
// new one appears in it.
void showUpgrade(Building* building);

}  // namespace game

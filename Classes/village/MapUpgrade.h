#pragma once

namespace game {

class Structure;

// Raises a building of the village's map by a grade: the village darkens, light gathers on the old building, and the
// new one appears in it.
void showUpgrade(Structure* structure);

}  // namespace game

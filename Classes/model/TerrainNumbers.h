#pragma once

namespace game {

// The terrains that some place treats in a way of its own.
inline constexpr int TERRAIN_THICK_FOG = 6;
inline constexpr int TERRAIN_FALLING_ROCKS = 8;
inline constexpr int TERRAIN_HEALING_SPRING = 11;
inline constexpr int TERRAIN_MANA_SPRING = 12;
// From here to the treasure they strengthen whoever comes; those with a name are used up by it.
inline constexpr int TERRAIN_FIRST_BLESSING = 13;
inline constexpr int TERRAIN_CHARM = 18;
inline constexpr int TERRAIN_GREAT_CHARM = 19;
inline constexpr int TERRAIN_TREASURE = 20;

}  // namespace game

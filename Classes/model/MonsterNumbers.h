#pragma once

namespace game {

// The dragons, whose normal attacks spread over the ground.
inline constexpr int ICE_DRAGON = 1300;
inline constexpr int FIRE_DRAGON = 1301;
inline constexpr int DARK_DRAGON = 1302;

}  // namespace game

#pragma once

#include <string>

namespace game {

inline constexpr int LONGEST_PLAYER_NAME = 8;

// Tells the player why nobody can have that name and returns true, and the caller does nothing. Guilds follow the same
// rules.
bool refusesName(const std::string& name);

}  // namespace game

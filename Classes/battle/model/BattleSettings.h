#pragma once

namespace game {

// What the player has switched on for his battles, as the device keeps it; both are on at first.
inline constexpr const char* SETTING_AGGRO = "isAggroViewLayer";
inline constexpr const char* SETTING_INDICATORS = "isIndicator";

}  // namespace game

#pragma once

namespace game {

// What players have switched on for their battles, as the device keeps it; both are on at first.
inline constexpr const char* SETTING_AGGRO = "isAggroViewLayer";
inline constexpr const char* SETTING_INDICATORS = "isIndicator";

}  // namespace game

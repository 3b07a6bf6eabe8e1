#pragma once

namespace game {

// The z-orders of the root layer, from the bottom to the top.
inline constexpr int Z_STRIP = 999;
inline constexpr int Z_GUIDE = 999;
inline constexpr int Z_POPUP = 999;
inline constexpr int Z_LOADING = 9999;
inline constexpr int Z_ALERT = 999999;
inline constexpr int Z_ERROR_LINE = 99999999;

}  // namespace game

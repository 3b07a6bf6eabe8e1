#pragma once

namespace game {

// Whether this is a build for those who work on the game, with their tools in it.
#ifdef NDEBUG
inline constexpr bool IS_DEVELOPER_BUILD = false;
#else
inline constexpr bool IS_DEVELOPER_BUILD = true;
#endif

}  // namespace game

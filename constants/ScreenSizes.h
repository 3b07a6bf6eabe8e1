#pragma once

#include "engine/base/Types.h"

namespace game {

inline constexpr engine::Size DESIGN_SIZE{480.0f, 320.0f};

// The artwork has two pixels a design point.
inline constexpr engine::Size ARTWORK_SIZE{960.0f, 640.0f};
inline constexpr const char* ARTWORK_FOLDER = "images";

}  // namespace game

#pragma once

#include "engine/base/Types.h"

namespace game {

inline constexpr const char* FONT_REGULAR = "fonts/NanumBarunGothic.ttf";
inline constexpr const char* FONT_BOLD = "fonts/NanumBarunGothicBold.ttf";
inline constexpr const char* FONT_NUMBER = "fonts/AveriaSerifGWF-Bold.ttf";

inline constexpr const char* BM_FONT_PRICE = "bmFonts/numberFont.fnt";
inline constexpr const char* BM_FONT_NUMBER = "bmFonts/numberFont2.fnt";

// Label shadows fall to the lower right; each offset has its own usual opacity.
inline constexpr engine::Vec2 SHADOW_SIZE_SMALL{0.3f, -0.3f};
inline constexpr engine::Vec2 SHADOW_SIZE_MEDIUM{0.5f, -0.5f};
inline constexpr engine::Vec2 SHADOW_SIZE_LARGE{1, -1};

inline constexpr int SHADOW_OPACITY_SMALL = 84;
inline constexpr int SHADOW_OPACITY_MEDIUM = 127;
inline constexpr int SHADOW_OPACITY_LARGE = 168;

}  // namespace game

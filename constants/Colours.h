/*
 * Gives the game's colours names, each with red, green and blue from 0 to 255. The constants need
 * no source file of their own: inline lets many files include them as one object, and constexpr
 * fixes them at compile time, so no order of start-up matters. The first group belongs to grades,
 * the second is named by look. Some entries there differ by only a few steps, so compare the
 * numbers before adding one or swapping two.
 */
#pragma once

#include "engine/base/Types.h"

namespace game {

// Grades of items and frings
inline constexpr engine::Color3B COLOR_GRADE_BASIC{245, 245, 255};
// The basic grade has a word in place of a number, so these begin at 2.
inline constexpr engine::Color3B COLOR_GRADE_2{64, 217, 48};
inline constexpr engine::Color3B COLOR_GRADE_3{68, 163, 254};
inline constexpr engine::Color3B COLOR_GRADE_4{173, 100, 255};
inline constexpr engine::Color3B COLOR_GRADE_5{255, 144, 0};

// Texts and panels
inline constexpr engine::Color3B COLOR_PINK{244, 128, 128};
inline constexpr engine::Color3B COLOR_GOLD{255, 210, 0};
inline constexpr engine::Color3B COLOR_RED{224, 40, 28};
inline constexpr engine::Color3B COLOR_SCARLET{255, 50, 0};
inline constexpr engine::Color3B COLOR_CORAL{255, 90, 76};  // red that can be read on dark ground
inline constexpr engine::Color3B COLOR_LEAF_GREEN{120, 193, 48};
inline constexpr engine::Color3B COLOR_LIGHT_GREEN{93, 230, 93};
inline constexpr engine::Color3B COLOR_KHAKI{171, 159, 132};
inline constexpr engine::Color3B COLOR_LIGHT_GREY{200, 200, 200};
inline constexpr engine::Color3B COLOR_SILVER{181, 182, 191};
inline constexpr engine::Color3B COLOR_GREY{96, 97, 106};
inline constexpr engine::Color3B COLOR_DARK_GREY{72, 73, 78};
inline constexpr engine::Color3B COLOR_CHARCOAL{44, 45, 49};
inline constexpr engine::Color3B COLOR_NEAR_BLACK{25, 25, 25};
inline constexpr engine::Color3B COLOR_STEEL_BLUE{67, 121, 195};
inline constexpr engine::Color3B COLOR_YELLOW{255, 240, 54};
inline constexpr engine::Color3B COLOR_CREAM{255, 240, 184};
inline constexpr engine::Color3B COLOR_SKY_BLUE{55, 156, 248};
inline constexpr engine::Color3B COLOR_ICE_BLUE{171, 255, 255};
inline constexpr engine::Color3B COLOR_MINT_GREEN{114, 229, 117};
inline constexpr engine::Color3B COLOR_PALE_GREEN{130, 240, 130};
inline constexpr engine::Color3B COLOR_PALE_YELLOW{255, 228, 127};
// Equal to COLOR_GRADE_2 but separate: changing the one leaves the other as it is.
inline constexpr engine::Color3B COLOR_GREEN{64, 217, 48};
inline constexpr engine::Color3B COLOR_IVORY{251, 241, 181};
// Lighter than COLOR_CREAM by 5 in green and 1 in blue.
inline constexpr engine::Color3B COLOR_LIGHT_CREAM{255, 245, 185};
inline constexpr engine::Color3B COLOR_OCHRE{218, 171, 60};
inline constexpr engine::Color3B COLOR_PALE_SILVER{205, 205, 213};
inline constexpr engine::Color3B COLOR_BEIGE{206, 182, 157};
inline constexpr engine::Color3B COLOR_INDIGO{67, 55, 130};
inline constexpr engine::Color3B COLOR_LAVENDER{167, 113, 239};
inline constexpr engine::Color3B COLOR_TAUPE{115, 110, 107};
inline constexpr engine::Color3B COLOR_SALMON{255, 160, 160};
// Only 4 less green than COLOR_GOLD: 206 against 210.
inline constexpr engine::Color3B COLOR_AMBER{255, 206, 0};
inline constexpr engine::Color3B COLOR_SUNFLOWER{255, 215, 45};
inline constexpr engine::Color3B COLOR_LIME{128, 211, 34};
inline constexpr engine::Color3B COLOR_SPRING_GREEN{149, 238, 25};

}  // namespace game

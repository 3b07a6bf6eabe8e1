#pragma once

#include <string>

#include "constants/Fonts.h"
#include "engine/text/Label.h"
#include "lib/Game.h"

namespace game {

// The three shadows of the game's texts.
inline const Shadow SHADOW_SMALL{SHADOW_SIZE_SMALL, SHADOW_OPACITY_SMALL, 1};
inline const Shadow SHADOW_MEDIUM{SHADOW_SIZE_MEDIUM, SHADOW_OPACITY_MEDIUM, 2};
inline const Shadow SHADOW_LARGE{SHADOW_SIZE_LARGE, SHADOW_OPACITY_LARGE, 2};
// Lies all around the letters, which may stand on snow or in the brightest light.
inline const Shadow SHADOW_AROUND{{}, 255, 1.2f};

// The usual label: one line in the regular face.
Label* makeLabel(const std::string& text, float size, Color3B color = WHITE, const Shadow& shadow = SHADOW_SMALL,
                 const char* font = FONT_REGULAR);
// A text in the regular face, wrapped to a width.
Label* makeParagraph(const std::string& text, float size, Color3B color, float width);

// Whether a text is so dark that a shadow would only smudge it.
bool isDark(Color3B color);

}  // namespace game

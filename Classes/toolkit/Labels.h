#pragma once

#include <string>

#include "constants/Fonts.h"
#include "core/Game.h"
#include "engine/text/Label.h"

namespace game {

// The three shadows of the game's texts.
inline const Shadow SHADOW_SMALL{{0.3f, -0.3f}, SHADOW_OPACITY_SMALL, 1};
inline const Shadow SHADOW_MEDIUM{{0.5f, -0.5f}, SHADOW_OPACITY_MEDIUM, 2};
inline const Shadow SHADOW_LARGE{{1, -1}, SHADOW_OPACITY_LARGE, 2};

// The usual label: one line in the regular face.
inline Label* makeLabel(const std::string& text, float size, Color3B color = WHITE, const Shadow& shadow = SHADOW_SMALL,
                        const char* font = FONT_REGULAR) {
    return Label::create({.text = text, .font = font, .size = size, .color = color, .shadow = shadow});
}

}  // namespace game

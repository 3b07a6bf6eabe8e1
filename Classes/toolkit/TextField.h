#pragma once

#include <string>

#include "constants/Colours.h"
#include "constants/Fonts.h"
#include "core/Game.h"
#include "engine/control/EditBox.h"

namespace game {

// The usual one-line edit box.
inline EditBox* makeTextField(Size size, const std::string& placeholder, int maxLength, float fontSize = 9) {
    return EditBox::create({.size = size,
                            .picture = "box_input.png",
                            .font = FONT_REGULAR,
                            .fontSize = fontSize,
                            .color = COLOR_CHARCOAL,
                            .placeholder = placeholder,
                            .placeholderColor = COLOR_GREY,
                            .maxLength = maxLength,
                            .returnKey = ReturnKey::Done});
}

}  // namespace game

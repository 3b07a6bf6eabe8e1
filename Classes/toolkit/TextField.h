#pragma once

#include <string>

#include "constants/Colours.h"
#include "constants/Fonts.h"
#include "core/SoundManager.h"
#include "core/Texts.h"
#include "engine/control/EditBox.h"
#include "lib/Game.h"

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

// The line under a chat. Only its return key sends; a tap elsewhere leaves the words in it.
inline EditBox* makeChatField(Size size, int maxLength, const char* font = FONT_REGULAR,
                              const std::string& picture = "box_input.png") {
    return EditBox::create({.size = size,
                            .picture = picture,
                            .font = font,
                            .fontSize = 8,
                            .color = BLACK,
                            .placeholder = text("chatField"),
                            .placeholderColor = COLOR_GREY,
                            .maxLength = maxLength,
                            .returnKey = ReturnKey::Send});
}

// For a screen whose edit boxes click as the player types.
class TypingSound : public EditBoxDelegate {
public:
    void editBoxTextChanged(EditBox*, const std::string&) override {
        SoundManager::playSound(CHANNEL_EFFECT, SOUND_BUTTON);
    }
};

}  // namespace game

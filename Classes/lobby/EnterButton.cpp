/*
 * Builds a button with a caption and, below it, the count of people and places, such as "( 2/4 )";
 * a closed room changes only the colour of the count, not whether the button can be touched.
 */
#include "lobby/EnterButton.h"

#include <utility>

#include "constants/Colours.h"
#include "core/Texts.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"

namespace game {

RVKControlButton* makeEnterButton(EnterButtonOptions options) {
    RVKControlButton* button =
        makeButton({.picture = options.picture, .size = ENTER_BUTTON, .onClick = std::move(options.onClick)});
    addAt(button, makeLabel(text("0399"), 8), centreOf(button), ANCHOR_BOTTOM);
    const std::string count = "( " + std::to_string(options.people) + "/" + std::to_string(options.places) + " )";
    addAt(button, makeLabel(count, 7, options.isClosed ? COLOR_CORAL : WHITE, SHADOW_SMALL, FONT_NUMBER),
          centreOf(button) - Vec2{0, 1}, ANCHOR_TOP);
    return button;
}

}  // namespace game

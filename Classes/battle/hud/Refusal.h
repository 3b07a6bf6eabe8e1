#pragma once

#include "constants/Colours.h"
#include "core/Texts.h"
#include "toolkit/ShortMessages.h"

namespace game {

// Tells the player, without stopping them, what their hero can't do now.
inline void showBattleRefusal(const char* textKey) {
    showBelow(COLOR_CORAL, text(textKey), "");
}

}  // namespace game

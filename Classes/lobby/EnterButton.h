#pragma once

#include <functional>
#include <string>

#include "engine/base/Types.h"
#include "lib/Game.h"

namespace game {

class RVKControlButton;

inline constexpr Size ENTER_BUTTON{38, 30};

struct EnterButtonOptions {
    std::string picture;
    int people = 0;
    int places = 0;
    bool isClosed = false;  // the count is red
    std::function<void()> onClick = {};
};

// The way into a room, with the count of those who are in it.
RVKControlButton* makeEnterButton(EnterButtonOptions options);

}  // namespace game

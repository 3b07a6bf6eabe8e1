#pragma once

#include <functional>

#include "lib/Game.h"

namespace game {

class RVKControlButton;

// A box that a press ticks or clears. It sounds after `onChange`, so that the switch of the sounds itself is heard only
// when it goes on.
RVKControlButton* makeCheckBox(bool isTicked, std::function<void(bool isTicked)> onChange);

}  // namespace game

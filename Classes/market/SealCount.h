#pragma once

#include <cstdint>

namespace game {

class RVKControlButton;

// How many seals the player has, which the wallet's bar leaves out. A touch says what they are good for.
RVKControlButton* makeSealCount(int64_t count);

}  // namespace game

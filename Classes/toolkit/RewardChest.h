#pragma once

#include <functional>

#include "lib/Game.h"

namespace game {

class RVKControlButton;

// The chest of a victory: it rattles until it is touched, once. `onTouch` runs after the click. `rest` is how long it
// keeps still first.
RVKControlButton* makeRewardChest(std::function<void()> onTouch, float rest = 0);
// Lets the chest fade away; what it held appears meanwhile.
void removeRewardChest(RVKControlButton* chest);

}  // namespace game

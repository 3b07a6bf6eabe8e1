#pragma once

#include <functional>

#include "core/Game.h"

namespace game {

class RVKControlButton;

// The chest of a victory: it rattles until it is touched, once. `onTouch` runs after the click.
RVKControlButton* makeRewardChest(std::function<void()> onTouch);
// Lets the chest fade away; what it held appears meanwhile.
void removeRewardChest(RVKControlButton* chest);

}  // namespace game

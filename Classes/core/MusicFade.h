#pragma once

#include <functional>

#include "lib/Game.h"

namespace engine {
class Node;
}

namespace game {

// Lets the music die away within a moment, and goes on when it has; at once where the player wants no music. Nothing
// follows when the node leaves the stage before.
void fadeOutMusic(Node* node, std::function<void()> then);

}  // namespace game

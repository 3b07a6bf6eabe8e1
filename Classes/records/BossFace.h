#pragma once

#include "lib/Game.h"

namespace engine {
class Node;
}

namespace game {

class Dungeon;

// The boss of a dungeon in a golden frame; the frame stays empty for one that this version of the game doesn't know.
Node* makeBossFace(const Dungeon& dungeon);

}  // namespace game

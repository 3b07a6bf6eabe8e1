#pragma once

#include "lib/Game.h"

namespace engine {
class Node;
}

namespace game {

class Fring;

// A fring's picture in the frame of its grade; the chosen one of several bobs.
Node* makeFringIcon(const Fring& fring, bool bobs = false);

}  // namespace game

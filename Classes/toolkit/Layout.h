#pragma once

#include <vector>

#include "core/Game.h"

namespace engine {
class Node;
}

namespace game {

// Puts nodes side by side, centred on the parent that holds them.
void layOutRow(const Node* parent, const std::vector<Node*>& nodes, float gap);
// Draws a node smaller when it would be wider than its room.
void fitWidth(Node* node, float width);

}  // namespace game

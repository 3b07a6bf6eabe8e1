#pragma once

#include <string>

#include "core/Game.h"

namespace engine {
class Node;
class Sprite;
}  // namespace engine

namespace game {

// What the world's map and those of its chapters are marked with.
Node* makeRockingWords(const std::string& words);
Node* makeMapLock();

// Fades a node and all that stands on it.
void fadeWithChildren(Node* node, float delay, float seconds, int opacity);
// Before they come in.
void hideWithChildren(Node* node);

}  // namespace game

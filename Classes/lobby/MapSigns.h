#pragma once

#include <string>

#include "lib/Game.h"

namespace engine {
class Node;
class Sprite;
}  // namespace engine

namespace game {

// The marks on the world's map and those of its chapters.
Node* makeRockingWords(const std::string& words);
Node* makeMapLock();
// Blinks on the picture of a dungeon that the player may change.
Node* makeChoiceHint();
// A question mark that wobbles, where nobody knows what awaits them.
Node* makeSecretMark(float scale = 1);
// The altar of honor, dark enough for such a mark.
Sprite* makeSecretPicture();

// Fades a node and all that stands on it.
void fadeWithChildren(Node* node, float delay, float seconds, int opacity);
// Makes a node and all that stands on it invisible, before they fade in.
void hideWithChildren(Node* node);

}  // namespace game

#pragma once

#include <string>

#include "lib/Game.h"

namespace engine {
class Node;
}

namespace game {

// A bubble with one line of text; two dots stand for what is wider than that many pixels. Its arrow is at that part of
// the width.
Node* makeSpeechBubble(const std::string& words, int width, float arrow);

}  // namespace game

#pragma once

#include <cstdint>
#include <functional>

#include "engine/base/Types.h"
#include "lib/Game.h"

namespace engine {
class Label;
class Node;
}  // namespace engine

namespace game {

// How numbers and pictures come onto the result's panel, one after the other. The seconds count from now.

// Lets a node grow to its present size from a little below it.
void popIn(Node* node, float after = 0);
// Lets a node unfold sideways, with a sound.
void unfold(Node* node, float after, const char* sound = nullptr);
void fadeInLater(Node* node, float after, float seconds = 0.5f);
// Counts a number up in ten steps; `done` runs at once when there is nothing to add.
void countUp(Label* label, int64_t from, int64_t amount, std::function<void()> done = {});

// Plays a sound, of which several at a time may be heard.
void playResultSound(const char* file);

}  // namespace game

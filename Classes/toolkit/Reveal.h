#pragma once

#include "engine/action/Action.h"
#include "engine/base/Types.h"
#include "lib/Game.h"

namespace engine {
class Node;
}

namespace game {

// How prizes appear.

// Two lights that turn slowly behind a prize.
void addGlow(Node* parent, Vec2 place, float scale, int opacity = 255, int zOrder = 0);

// Grows to a size, swinging around it.
Action* swingTo(float seconds, float scale);
Action* playEffect(const char* sound);
// Shows a node for a moment; it is hidden until then, and gone afterwards.
void flash(Node* node, float after, float seconds, Action* sound = nullptr);
// Shows a node later; it is hidden until then and springs to its size.
void revealAfter(Node* node, float seconds, float from = 0.95f);

}  // namespace game

#pragma once

#include "engine/base/Types.h"
#include "lib/Game.h"

namespace engine {
class Node;
}

namespace game {

enum class BurstKind { Coins, Sparkles };

// Coins or sparkles that spring from a point and rain down. Each class from 1 to 5 has twice the pieces of the one
// before it; any other has none.
void burst(Node* parent, Vec2 origin, int countClass, float seconds, BurstKind kind);

// Eight sparkles that fly apart in a ring.
void sparkle(Node* parent, Vec2 origin, float radius, float seconds, float scale);

// Lets a picture grow out of where it stands, some way or other, until it has faded. One after another they shine.
void shootOut(Node* picture, float reach);
// One sparkle that does so.
void shootStar(Node* parent, Vec2 origin, float reach);

}  // namespace game

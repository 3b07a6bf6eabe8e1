#pragma once

#include <functional>

#include "lib/Game.h"

namespace engine {
class Node;
class Sprite;
}  // namespace engine

namespace game {

// The outcome's own moment: a crystal floats before the darkened battle under its banner, and bursts when the battle
// was lost. `done` runs when it has gone; a lost one leaves its shards behind.
void showResultCrystal(Node* stage, bool isWon, std::function<void()> done);

// The crystal alone: it hovers, or trembles while it cracks.
Sprite* makeResultCrystal(bool isWon);
// The outcome's word on a ribbon.
Node* makeResultBanner(bool isWon);

}  // namespace game

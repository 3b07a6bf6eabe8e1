#pragma once

#include "engine/base/Types.h"
#include "lib/Game.h"

namespace engine {
class Label;
class Node;
}  // namespace engine

namespace game {

struct Shine {
    Color3B barColor;
    Color3B trailColor;
    float width = 15;
    float gap = 5;
    float sweepSeconds = 0.5f;
    float pauseSeconds = 2;
};

// Two slanted bars of light sweep across the label's letters again and again.
Node* makeShinyLabel(Label* label, Vec2 position, const Shine& shine);

}  // namespace game

#pragma once

#include "lib/Game.h"

namespace engine {
class Node;
}

namespace game {

inline constexpr int STAR_COUNT = 5;

// A rating between 0 and 5, to a fraction of a star.
Node* makeStars(float rating, float scale);

}  // namespace game

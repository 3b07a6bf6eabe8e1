#pragma once

#include "engine/base/Types.h"
#include "lib/Game.h"

namespace engine {
class Node;
}

namespace game {

class MonsterKind;

inline constexpr Size MONSTER_FACE{44.5f, 45.5f};

// A monster's face in its box; the box stays empty without one.
Node* makeMonsterFace(const MonsterKind* monster, float scale = 1);

}  // namespace game

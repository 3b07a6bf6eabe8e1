#pragma once

#include "lib/Game.h"

namespace engine {
class Node;
}

namespace game {

class Character;

// A box for the character's sheet: its active skills with their levels, and what each does.
Node* makeSkillSummary(const Character& character);

}  // namespace game

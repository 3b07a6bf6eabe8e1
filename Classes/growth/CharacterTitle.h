#pragma once

#include "lib/Game.h"

namespace engine {
class Node;
}

namespace game {

class Character;

// Puts a character's level at the left end of a panel's title strip, which says its name.
void addLevelToTitle(Node* panel, const Character& character);

}  // namespace game

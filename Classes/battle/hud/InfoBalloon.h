#pragma once

#include "lib/Game.h"

namespace engine {
class Node;
}

namespace game {

class Item;
class Skill;

// What a held button stands for; placed by the middle of its lower edge.
Node* makeInfoBalloon(const Item& item);
Node* makeInfoBalloon(const Skill& skill);

}  // namespace game

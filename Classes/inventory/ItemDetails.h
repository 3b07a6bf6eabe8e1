#pragma once

#include "core/Game.h"

namespace engine {
class Node;
}

namespace game {

class Item;

// What an item can do: its ability, options, magic, materials and set, one below another. Its ability is compared with
// that of the item worn in its place, if there is one. Null for an item that has nothing of this.
Node* makeItemDetails(const Item& item, const Item* worn, float width);

}  // namespace game

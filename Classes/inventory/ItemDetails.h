#pragma once

#include <cstddef>

#include "lib/Game.h"

namespace engine {
class Node;
}

namespace game {

class Item;

// What an item can do: its ability, options, magic, materials and set, one below another. Its ability is compared with
// that of the item worn in its place, if there is one. Null for an item that has nothing of this.
Node* makeItemDetails(const Item& item, const Item* worn, float width);
// One of its options, with a mark on those that it came with or that its level has opened. Null for an option that the
// game does not know.
Node* makeItemOption(const Item& item, size_t index, float width);

}  // namespace game

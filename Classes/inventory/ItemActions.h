#pragma once

#include "core/Game.h"

namespace engine {
class Node;
}

namespace game {

class Item;

// Asks how many of a stack, which price is right, and sells. With `whole`, a stack is not parted.
void askToSell(Node* asker, Item* item, bool whole = false);

// Puts an item of the bag on, or into a quick slot of its choice. False when the character can't wear it, which the
// player has been told.
bool equipItem(const Item& item);

}  // namespace game

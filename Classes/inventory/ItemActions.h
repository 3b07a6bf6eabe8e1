#pragma once

#include <functional>

#include "lib/Game.h"

namespace engine {
class Node;
}

namespace game {

class Item;
class Screen;

// Asks how many of a stack, which price is right, and sells. With `whole`, a stack is not parted.
void askToSell(Screen* asker, Item* item, bool whole = false);

// Asks how many of a stack, whether the player wants it for that price, and lets `buy` buy them. Of a stack the player
// already holds `held`. Whoever has too little gold or diamonds hears so.
void askToBuy(Node* asker, Item* item, int held, const std::function<void(int count)>& buy);

// Puts an item of the bag on, or into a quick slot of its choice. False when the character can't wear it, which the
// player has been told.
bool equipItem(const Item& item);

}  // namespace game

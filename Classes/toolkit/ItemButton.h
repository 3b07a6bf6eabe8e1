#pragma once

#include "toolkit/RVKControlButton.h"

namespace game {

class Item;

// An item's icon; a press opens the item's details.
RVKControlButton* makeItemButton(Item* item, bool showCount = true, bool showEnchant = true);

// All about an item, over everything else.
void showItemDetails(Item* item);

}  // namespace game

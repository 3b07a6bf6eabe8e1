#pragma once

#include "toolkit/RVKControlButton.h"

namespace game {

class Item;

// All about an item, over everything else.
void showItemDetails(Item* item);

// An item's icon; a press opens the item's details.
RVKControlButton* makeItemButton(Item* item, bool showCount = true, void (*showDetails)(Item* item) = showItemDetails);

}  // namespace game

#pragma once

#include "engine/base/Types.h"
#include "lib/Game.h"

namespace engine {
class Node;
class Sprite;
}  // namespace engine

namespace game {

class Item;

inline constexpr Size ITEM_ICON_SIZE{36, 36};
// The tag of the red cover on what the player's character can't use.
inline constexpr int CANT_EQUIP_TAG = 150;

// An item's picture in a frame of its grade, with marks for its state.
Node* makeItemIcon(const Item& item, bool showCount, bool showEnchant);
// An item's icon on a ground that can be stretched.
Node* makeStretchableItemIcon(const Item& item, bool showCount, bool showEnchant);
void removeCantEquipCover(Node* icon);

// Places without an item: in a shop or storage, in the bag, and one with a frame to put something in.
Sprite* makeEmptyItemPlace();
Sprite* makeEmptyBagPlace();
Sprite* makeEmptyItemFrame();

}  // namespace game

#pragma once

#include <string>

#include "village/MenuLayer.h"

namespace game {

class Gallery;

// A building's menu with a knight's bag beside its page, as the local server describes them.
MenuLayer* openBuilding(Gallery& gallery, int structureNo, int tab);

// Fills the bag with items, as `describeItems` takes them.
void fillBag(Gallery& gallery, const std::string& items, int slots = 20);
// Hands an item of the bag, by its number there, over to the page beside it.
void handOver(Gallery& gallery, const MenuLayer* menu, int item);

// Items as the local server sends them in a list: [{"no": 10, "count": 1, "slotNo": 3, "enchant": 5}, ...]. A character
// 0 keeps them in a storage.
std::string describeItems(const std::string& items, int characterNo);
std::string describeItem(const std::string& item, int characterNo);

}  // namespace game

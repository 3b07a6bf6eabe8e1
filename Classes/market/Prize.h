#pragma once

#include "lib/Game.h"

namespace game {

class Item;

// Gold that was won comes in ranks, 1 for the most: gives it its rank's name and grade. False for anything else.
bool nameAsPrize(Item& item, int rank);

}  // namespace game

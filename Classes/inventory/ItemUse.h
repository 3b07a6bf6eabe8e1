#pragma once

#include "lib/Game.h"

namespace game {

class InvenLayer;
class Item;
class ServerMessage;

// Using an item of the bag up, and what it then does.
class ItemUse {
public:
    explicit ItemUse(InvenLayer& bag) : _bag(bag) {}

    // Asks the player first where it can't be undone.
    void ask(Item* item);
    void onUsed(const ServerMessage& message);

private:
    void use(int rNo);
    void openBox(const ServerMessage& message) const;

    InvenLayer& _bag;
};

}  // namespace game

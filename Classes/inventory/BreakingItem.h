#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/scene/Node.h"
#include "lib/Game.h"

namespace engine {
class Sprite;
}

namespace game {

class Item;

// The icon of an item that breaks, unless its durability holds it together.
class BreakingItem : public Node {
public:
    static BreakingItem* create(const Item& item) { return make<BreakingItem>(item); }

    bool init(const Item& item);

    // A crack runs through it, and it falls apart; what follows then may be empty.
    void fallApart(std::function<void()> then);
    // The halves vanish, and it is whole again, with so much of its durability left.
    void mend(int durability);

private:
    void addHalf(float side, const std::string& level);
    void countDown(int durability);

    Sprite* _whole = nullptr;
    std::vector<Sprite*> _halves;
    std::string _level;
};

}  // namespace game

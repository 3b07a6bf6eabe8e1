#pragma once

#include <functional>
#include <string>

#include "engine/render/NinePatch.h"
#include "model/Item.h"

namespace game {

// Where an item of the bag lies on a page beside it: icon, name and type. A touch on the icon opens a menu with the way
// back into the bag.
class ItemPlate : public Node {
public:
    static constexpr Size SIZE{162, 45};

    // The prompt stands there while no item does.
    static ItemPlate* create(const std::string& prompt, std::function<void()> onTakeOut) {
        return make<ItemPlate>(prompt, std::move(onTakeOut));
    }

    bool init(const std::string& prompt, std::function<void()> onTakeOut);

    // Null for none.
    void show(Item* item);

private:
    void openMenu(Item* item, const Node* icon);

    std::string _prompt;
    std::function<void()> _onTakeOut;
    Node* _content = nullptr;
};

}  // namespace game

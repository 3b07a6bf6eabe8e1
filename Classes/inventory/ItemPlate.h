#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/render/NinePatch.h"
#include "model/Item.h"

namespace game {

struct ItemPlateOptions {
    std::string prompt;                 // stands there while no item does
    const char* slotPicture = nullptr;  // beside it, pale: what is meant to lie there
    std::function<void()> onTakeOut;
};

// Where an item of the bag lies on a page beside it: the icon and some lines. A touch on the icon opens a menu with the
// way back into the bag.
class ItemPlate : public Node {
public:
    static constexpr Size SIZE{166, 45};

    static ItemPlate* create(ItemPlateOptions options) { return make<ItemPlate>(std::move(options)); }
    // A plate with any icon, or none, and lines beside it.
    static NinePatch* makePlate(const char* picture, Node* icon, const std::vector<Node*>& lines);
    // An empty place for an item, with a pale picture of what is meant to lie there.
    static Node* makeSlot(const char* picture);

    bool init(ItemPlateOptions options);

    // Its name and type; null for none.
    void show(Item* item);
    // The lines beside it. Returns its icon.
    Node* show(Item* item, const std::vector<Node*>& lines);

private:
    void setContent(Node* icon, const std::vector<Node*>& lines);
    void openMenu(Item* item, const Node* icon);

    ItemPlateOptions _options;
    Node* _content = nullptr;
};

}  // namespace game

#pragma once

#include <functional>
#include <vector>

#include "engine/scene/Node.h"
#include "model/Item.h"

namespace game {

// What follows a tap on an item; `place` is where it is seen on the stage.
using TapItem = std::function<void(Item* item, Rect place)>;

struct ItemPlace {
    Vec2 corner;  // the lower left one
    std::string type;
    std::string part;  // of the body, for what is worn
};

// Places for the items that a character has about it, each for one kind. An empty place shows what belongs there.
class ItemPlaces : public Node {
public:
    static ItemPlaces* create(const std::vector<ItemPlace>& places, float scale, TapItem onTap) {
        return make<ItemPlaces>(places, scale, std::move(onTap));
    }

    bool init(const std::vector<ItemPlace>& places, float scale, TapItem onTap);

    // Null empties a place. Places that do not exist take nothing.
    void put(int place, Item* item);
    // Empties the place of an item, if it is here.
    void remove(int rNo);
    void clear();
    // The place at a point of the stage, or -1.
    int findPlace(Vec2 stagePoint) const;

private:
    struct Place {
        Vec2 corner;
        RefPtr<Item> empty;
        Node* icon = nullptr;
        int rNo = 0;  // of the item
    };

    std::vector<Place> _places;
    float _scale = 1;
    TapItem _onTap;
};

}  // namespace game

#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/base/Ref.h"
#include "engine/scene/Node.h"
#include "model/Item.h"

namespace game {

class ListView;

// The further items of a chest, side by side. When there are more than fit, they glide past until a finger stops them.
class RewardStrip : public Node {
public:
    static constexpr Size SIZE{126, 43};

    // Makes the strip; `emptyText` stands there when there is nothing.
    static RewardStrip* create(std::vector<RefPtr<Item>> items, std::string emptyText = {}) {
        return make<RewardStrip>(std::move(items), std::move(emptyText));
    }
    bool init(std::vector<RefPtr<Item>> items, std::string emptyText);

    // Crosses out what the player has not kept.
    void setKeptItems(const std::vector<RefPtr<Item>>& kept);

private:
    Node* makeItem(const Item& item) const;
    void glide(float distance);

    std::vector<RefPtr<Item>> _items;
    std::optional<std::vector<RefPtr<Item>>> _kept;
    ListView* _list = nullptr;
};

// Whether an item was kept, which its place in the bag tells.
bool isKept(const Item& item, const std::vector<RefPtr<Item>>& kept);
// Two red strokes over an item's picture.
void crossOut(Node* picture);

}  // namespace game

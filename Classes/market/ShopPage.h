#pragma once

#include <functional>
#include <string>
#include <vector>

#include "inventory/ItemTableLayer.h"
#include "inventory/ItemTaker.h"
#include "toolkit/ListPage.h"

namespace game {

// A shelf of goods beside the bag. What the player drops on it is sold.
class ShopPage : public ListPage, public ItemTaker {
public:
    bool wantsItem(const Item&) const override { return false; }
    bool hasPlaceFor(const Item&) const override { return true; }
    const Node* getDropArea() const override { return _shelf; }
    bool takeItem(Item*) override { return false; }
    bool takeDrop(Item* item, Vec2) override;

protected:
    ShopPage() = default;

    struct Shelf {
        std::string title;
        ItemTableLook look = ItemTableLook::Shop;
        QuickMenuKind menu = MENU_SHOP;
        ItemInfoKind infoType = ITEM_INFO_ANY;
    };
    // Makes the shelf, which is empty until the server has said what is on it.
    void makeShelf(const Shelf& options);
    // Each in the slot that it names.
    void fillShelf(const std::vector<RefPtr<Item>>& goods);

    // The player wants to have one of the goods.
    virtual void onClickBuy(Item* item) = 0;
    // See `askToBuy` in ItemActions.h.
    void askToBuy(Item* item, const std::function<void(int count)>& buy);
    // Names what the answer to a purchase has brought, and shows it in the bag.
    void showBought(const ServerMessage& message);

private:
    ItemTableLayer* _shelf = nullptr;
};

}  // namespace game

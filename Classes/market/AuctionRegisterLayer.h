#pragma once

#include <vector>

#include "inventory/ItemTaker.h"
#include "toolkit/ListPage.h"

namespace game {

class ItemPlate;
class RVKControlButton;

// Puts an item of the bag up for sale. A stack is offered as a whole, at a price for each piece.
class AuctionRegisterLayer : public ListPage, public ItemTaker {
public:
    static AuctionRegisterLayer* create() { return make<AuctionRegisterLayer>(); }

    bool wantsItem(const Item& item) const override { return item.canBeAuctioned(); }
    const Node* getDropArea() const override { return getFrame(); }
    bool takeItem(Item* item) override;
    std::vector<TakenItem> getTakenItems() const override;
    void onBagChanged() override;

    void onNetworkCallback(const ServerMessage& message) override;
    void onNotification(const ServerMessage& message) override;

protected:
    void build() override;

private:
    // What the server says about the item.
    struct Terms {
        std::vector<int64_t> cheapest;  // what others ask for one piece
        int64_t average = 0;
        int commission = 0;  // in percent
        int64_t fee = -1;    // in diamonds, to be paid now; negative while it is unknown
        int64_t priceLimit = -1;
    };

    void showForm();
    void addNumber(float y, const char* caption, Node* value, float height = 16);
    void addCheapest(float y);
    void addRegisterButton();
    int64_t getTotal() const;

    void reset();
    void askAgain();
    void openPricePad();
    void onClickRegister();
    void confirm();
    void registerItem();

    void onTerms(const ServerMessage& message);
    void onRegistered(const ServerMessage& message);
    void onNotRegistered(const ServerMessage& message);

    ItemPlate* _plate = nullptr;
    Node* _form = nullptr;
    RefPtr<Item> _item;
    Terms _terms;
    int64_t _unitPrice = 0;
    int64_t _keptPrice = 0;  // outlives new terms
};

}  // namespace game

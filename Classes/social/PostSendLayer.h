/*
 * Declares the page that sends an item, which is at once a list page, a taker of items from the
 * bag and the delegate of its own name field. The widgets are null until the price has come, and
 * the item and the recipient are held by reference-counted pointers, as they come from replies and
 * belong to no node.
 */
#pragma once

#include <string>
#include <vector>

#include "inventory/ItemTaker.h"
#include "toolkit/ListPage.h"
#include "toolkit/TextField.h"

namespace game {

class Character;
class ItemPlate;
class RVKControlButton;

// Sends an item of the bag to another player, for a fee in diamonds. A stack is sent as a whole.
class PostSendLayer : public ListPage, public ItemTaker, private TypingSound {
public:
    static PostSendLayer* create() { return make<PostSendLayer>(); }

    bool wantsItem(const Item& item) const override { return item.canBeAuctioned(); }
    const Node* getDropArea() const override { return getFrame(); }
    bool takeItem(Item* item) override;
    std::vector<TakenItem> getTakenItems() const override;
    void onBagChanged() override;

    void onNetworkCallback(const ServerMessage& message) override;
    void onReconnect() override;

protected:
    void build() override;
    void ask() override;

private:
    // Who gets it.
    struct Recipient {
        // Null means that no recipient has been found yet, and `userNo` then means nothing.
        RefPtr<Character> character;
        int userNo = 0;
    };

    void editBoxTextChanged(EditBox* box, const std::string& words) override;
    void editBoxReturn(EditBox* box) override;

    void makeForm(int64_t price);
    void setItem(Item* item);
    void setRecipient(Recipient recipient);
    void refreshButtons();
    void reset();
    void checkName();
    void offerToSend();
    void send();

    void onPrice(const ServerMessage& message);
    void onItem(const ServerMessage& message);
    void onFound(const ServerMessage& message);
    void onNotFound(const ServerMessage& message);
    void onSent(const ServerMessage& message);

    // Stays -1 until the server has named the price.
    int64_t _price = -1;
    RefPtr<Item> _item;
    Recipient _recipient;
    bool _hasSearched = false;  // for the name that stands there
    // Set first when the form is made. Methods that may run earlier test it before they touch the
    // other widgets.
    ItemPlate* _plate = nullptr;
    EditBox* _name = nullptr;
    RVKControlButton* _check = nullptr;
    NinePatch* _recipientBox = nullptr;
    RVKControlButton* _send = nullptr;
};

}  // namespace game

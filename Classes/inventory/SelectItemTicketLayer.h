#pragma once

#include <vector>

#include "inventory/ItemSlots.h"
#include "toolkit/ListView.h"
#include "toolkit/Popup.h"

namespace game {

enum class Ticket { Materials, JobChange };

// What a voucher of the bag can be exchanged for; the player takes one of it. An offer that bears the number of an item
// of the bag is made for that one.
class SelectItemTicketLayer : public Popup {
public:
    static SelectItemTicketLayer* create(Ticket ticket, std::vector<RefPtr<Item>> offers, int ticketRNo,
                                         const ItemSlots& bag = {}) {
        return make<SelectItemTicketLayer>(ticket, std::move(offers), ticketRNo, bag);
    }
    bool init(Ticket ticket, std::vector<RefPtr<Item>> offers, int ticketRNo, const ItemSlots& bag);

    void onNetworkCallback(const ServerMessage& message) override;
    // The voucher may have been spent, and another one must not be for the same choice.
    void onReconnect() override { removeFromParent(); }

protected:
    void build() override;

private:
    struct Kind;

    const Kind& getKind() const;
    // What the player gives for an offer beside the voucher; empty for nothing.
    std::string nameGiven(const Item& offer) const;
    Node* makeRow(const RefPtr<Item>& item, RowPlace place);
    void onClickSelectBtn(const RefPtr<Item>& item);
    void exchange(const RefPtr<Item>& item);

    Ticket _ticket = Ticket::Materials;
    std::vector<RefPtr<Item>> _offers;
    int _ticketRNo = 0;
    ItemSlots _bag;
    RefPtr<Item> _chosen;
};

}  // namespace game

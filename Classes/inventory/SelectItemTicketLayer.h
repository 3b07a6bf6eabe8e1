#pragma once

#include <vector>

#include "toolkit/ListView.h"
#include "toolkit/Popup.h"

namespace game {

class Item;

enum class Ticket { Materials, JobChange };

// What a voucher of the bag can be exchanged for; the player takes one of it.
class SelectItemTicketLayer : public Popup {
public:
    static SelectItemTicketLayer* create(Ticket ticket, std::vector<RefPtr<Item>> offers, int ticketRNo) {
        return make<SelectItemTicketLayer>(ticket, std::move(offers), ticketRNo);
    }
    bool init(Ticket ticket, std::vector<RefPtr<Item>> offers, int ticketRNo);

    void onNetworkCallback(const ServerMessage& message) override;

protected:
    void build() override;

private:
    struct Kind;

    const Kind& getKind() const;
    Node* makeRow(const RefPtr<Item>& item, RowPlace place);
    void onClickSelectBtn(const RefPtr<Item>& item);
    void exchange(const RefPtr<Item>& item);

    Ticket _ticket = Ticket::Materials;
    std::vector<RefPtr<Item>> _offers;
    int _ticketRNo = 0;
    RefPtr<Item> _chosen;
};

}  // namespace game

#pragma once

#include "inventory/SmithyPage.h"

namespace game {

// Makes equipment stronger level by level, for materials and gold or diamonds; or with a ticket, at once.
class EnchantLayer : public SmithyPage {
public:
    static EnchantLayer* create() { return make<EnchantLayer>(); }

    bool wantsItem(const Item& item) const override;
    bool takeItem(Item* item) override;
    std::vector<TakenItem> getTakenItems() const override;
    void onNetworkCallback(const ServerMessage& message) override;

protected:
    void draw() override;
    void putBack() override;

private:
    struct Terms {
        double goldPercent = 0;
        double diamondPercent = 0;
        int64_t gold = 0;
        int64_t diamond = 0;
    };

    bool takeTicket(Item* ticket);
    // The text that says why the ticket is of no use; null when it is.
    const char* findTicketObstacle() const;
    void drawEmptyArrow();
    void onClickTicketBtn();
    void onClickStart();
    void choosePayment(Currency currency, int64_t price);
    void enchant(Currency currency);
    void enchantByTicket();

    void showTerms(const ServerMessage& message, Item* ticket);
    void onTerms(const ServerMessage& message);
    void onTicketTerms(const ServerMessage& message);
    void onEnchanted(const ServerMessage& message);

    RefPtr<Item> _after;  // what the item will be, once the server has told
    Terms _terms;
    bool _usesTicket = false;
    RefPtr<Item> _ticket;
};

}  // namespace game

/*
 * Declares the page that asks about an egg, shows the fring inside and summons it for gold.
 */
#pragma once

#include "inventory/WorkPage.h"
#include "model/Fring.h"

namespace game {

// Wakes the fring in an egg, for gold.
class FringSummonLayer : public WorkPage {
public:
    static FringSummonLayer* create() { return make<FringSummonLayer>(); }

    bool wantsItem(const Item& item) const override { return item.getType() == "FRING"; }
    bool takeItem(Item* item) override;
    void onNetworkCallback(const ServerMessage& message) override;

protected:
    std::string getTitle() const override;
    void draw() override;

private:
    void onClickSummon();
    void summon();

    void onSummonInfo(const ServerMessage& message);
    void onSummoned(const ServerMessage& message);

    // The egg whose answer is still awaited; null at other times, while the egg on show is the
    // page's item.
    RefPtr<Item> _asked;
    RefPtr<Fring> _preview;
    int64_t _price = 0;
};

}  // namespace game

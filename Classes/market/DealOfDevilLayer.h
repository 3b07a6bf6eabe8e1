/*
 * Popup that keeps the deals of the last reply, so that its cards can be rebuilt from them.
 */
#pragma once

#include <vector>

#include "market/DevilDeal.h"
#include "toolkit/Popup.h"

namespace game {

// The devil's four deals. They open one after the other.
class DealOfDevilLayer : public Popup {
public:
    static DealOfDevilLayer* create() { return make<DealOfDevilLayer>(); }

    void onNetworkCallback(const ServerMessage& message) override;

protected:
    void build() override;
    void ask() override;

private:
    void onDeals(const ServerMessage& message);
    void addCard(size_t index, size_t openIndex);
    Node* makeTerms(size_t index, size_t openIndex) const;
    void onClickDevilBtn(const DevilDeal& deal);

    Node* _cards = nullptr;
    // Card buttons hold references into this vector, so it must not change while they stand.
    std::vector<DevilDeal> _deals;
};

}  // namespace game

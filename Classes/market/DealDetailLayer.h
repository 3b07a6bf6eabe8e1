#pragma once

#include <functional>
#include <string>

#include "market/DevilDeal.h"
#include "toolkit/Popup.h"

namespace game {

class WalletBar;

// The open deal of the devil: its terms, its two prices, and how it ends.
class DealDetailLayer : public Popup {
public:
    // `changed` runs when the player leaves after the deal.
    static DealDetailLayer* create(const DevilDeal& deal, std::function<void()> changed) {
        return make<DealDetailLayer>(deal, std::move(changed));
    }
    bool init(const DevilDeal& deal, std::function<void()> changed);

    void refreshWallet() override;
    void onNetworkCallback(const ServerMessage& message) override;
    void onReconnect() override;

protected:
    void build() override;

private:
    void makeTerms();
    void makeReward();
    void makePrices();
    void makeWallet();
    void showSeals();
    Node* makeDealButton(Currency currency, int64_t price);
    void onClickDealBtn(Currency currency, int64_t price, const RefPtr<Control>& button);
    void makeFinishDeal(const ServerMessage& message);
    void leave();

    DevilDeal _deal;
    std::function<void()> _changed;
    WalletBar* _wallet = nullptr;
    Node* _seals = nullptr;
};

}  // namespace game

#pragma once

#include "market/AuctionPage.h"
#include "network/AuctionRequests.h"

namespace game {

class AuctionFilterPanel;

// What other players offer: the player looks for goods, sorts them and buys.
class AuctionSearchLayer : public AuctionPage {
public:
    static AuctionSearchLayer* create() { return make<AuctionSearchLayer>(); }

    void onNetworkCallback(const ServerMessage& message) override;
    void onReconnect() override;

protected:
    void build() override;
    void ask() override;

private:
    void askForMore();
    void reload();
    void applyFilter();
    void openOffer(const AuctionOffer& offer);
    void offerToBuy(Item* item);

    void onOffers(const ServerMessage& message);
    void onNoOffers(const ServerMessage& message);
    void onBought(const ServerMessage& message);
    void onNotBought(const ServerMessage& message);

    AuctionFilterPanel* _panel = nullptr;
    AuctionFilter _applied;  // as the last request has it
    bool _isReloading = false;
    RefPtr<Item> _bought;
};

}  // namespace game

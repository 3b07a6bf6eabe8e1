#pragma once

#include "market/AuctionPage.h"

namespace game {

// What the player has put up for sale, with the way to withdraw it.
class MyAuctionLayer : public AuctionPage {
public:
    static MyAuctionLayer* create() { return make<MyAuctionLayer>(); }

    void onNetworkCallback(const ServerMessage& message) override;
    void onNotification(const ServerMessage& message) override;

protected:
    void build() override;
    void ask() override;

private:
    void offerToWithdraw(int rNo);
    void onWithdrawn(const ServerMessage& message);
};

}  // namespace game

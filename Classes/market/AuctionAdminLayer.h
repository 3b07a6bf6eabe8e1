#pragma once

#include "market/AuctionPage.h"

namespace game {

// Offers that wait for a review. Whoever sees this page may let them onto the market or turn them down.
class AuctionAdminLayer : public AuctionPage {
public:
    static AuctionAdminLayer* create() { return make<AuctionAdminLayer>(); }

    void onNetworkCallback(const ServerMessage& message) override;

protected:
    void build() override;
    void ask() override;
    void addState(Node* row, const AuctionOffer& offer, Vec2 place) override;

private:
    void offerToReview(int rNo, bool passes);
    void review(int rNo, bool passes);
    void onReviewed(const ServerMessage& message);
};

}  // namespace game

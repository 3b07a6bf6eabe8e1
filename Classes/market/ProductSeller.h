#pragma once

namespace game {

class RVKControlButton;

// A screen whose products the app's store sells. Its buttons are off from the choice of one until the store or the
// server has answered.
class ProductSeller {
public:
    virtual ~ProductSeller() = default;
    virtual void setButtonsEnabled(bool enabled) = 0;
    // The store has said what it asks.
    virtual void showPrices() = 0;
    // What was bought has arrived.
    virtual void onPurchased() {}

protected:
    // Asks as a screen opens: the store may have been out of reach when the game started.
    static void askForPrices();
};

// Appears in a corner of such a screen and leads to the page that tells how to get one's money back.
RVKControlButton* makeRefundButton();

}  // namespace game

#pragma once

#include <string>
#include <vector>

#include "market/CashCard.h"
#include "market/ProductSeller.h"
#include "toolkit/Popup.h"

namespace game {

// The diamond shop. While a purchase event runs, it says so and shows the event's banner, if there is one.
class CashLayer : public Popup, public ProductSeller {
public:
    static CashLayer* create();
    // Opens the shop over the main screen.
    static void open();
    // The same for the wallet. Accounts that try the store out always get its package, too.
    static void openFromWallet();

    void setButtonsEnabled(bool enabled) override;
    void showPrices() override;

    void onNetworkCallback(const ServerMessage& message) override;

protected:
    void build() override;
    void ask() override;

private:
    void makeTitle();
    void onProducts(const ServerMessage& message);
    void onClosed(const ServerMessage& message);
    void buy(const CashProduct& product);
    void showBannerAlert();

    std::vector<CashProduct> _products;
    std::vector<CashCard*> _cards;
};

}  // namespace game

#pragma once

#include <vector>

#include "market/CashProduct.h"
#include "market/ProductSeller.h"
#include "toolkit/Popup.h"

namespace engine {
class Label;
}

namespace game {

class RVKControlButton;

// Offers a package of diamonds and items that the store sells for one price.
class PackageDealLayer : public Popup, public ProductSeller {
public:
    static PackageDealLayer* create() { return make<PackageDealLayer>(); }
    // Opens the offer, at most once in three hours.
    static void offer();

    void setButtonsEnabled(bool enabled) override;
    void showPrices() override;
    void onPurchased() override;
    void onNetworkCallback(const ServerMessage& message) override;

protected:
    void build() override;
    void ask() override;
    void onClickClose() override;

private:
    void onPackage(const ServerMessage& message);
    void onNoPackage(const ServerMessage& message);
    void makeBanner();
    void makeItems(Node* panel, const std::vector<RefPtr<Item>>& items);
    void buy();

    CashProduct _product;
    Label* _price = nullptr;
    RVKControlButton* _buy = nullptr;
    bool _isOrdered = false;
};

}  // namespace game

#pragma once

#include <string>
#include <vector>

#include "market/CashCard.h"
#include "toolkit/Alert.h"
#include "toolkit/Popup.h"

namespace game {

// The diamond shop.
class CashLayer : public Popup, public AlertDelegate {
public:
    static CashLayer* create();

    // While an event runs, the shop says so and shows its banner, if there is one.
    void setEvent(bool isEvent, const std::string& bannerUrl);
    // Off from the choice of a product until the store or the server has answered.
    void setAllButtonTouchEnable(bool enabled);

    void onEnter() override;
    void onExit() override;
    void onNetworkCallback(const ServerMessage& message) override;
    void alertClickedButton(int buttonTag, Alert* alert) override;

private:
    void makeTitle();
    void makeRefundButton();
    void makeCards(const JsonView& products);
    void buy(const CashProduct& product);
    void showBannerAlert();

    bool _isEvent = false;
    std::string _bannerUrl;
    std::vector<CashProduct> _products;
    std::vector<CashCard*> _cards;
};

}  // namespace game

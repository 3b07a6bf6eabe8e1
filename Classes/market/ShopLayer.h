#pragma once

#include "market/ShopPage.h"

namespace game {

// What a tab of the shop sells to the player's job.
class ShopLayer : public ShopPage {
public:
    static ShopLayer* create(int shopNo) { return make<ShopLayer>(shopNo); }
    bool init(int shopNo);

    void onNetworkCallback(const ServerMessage& message) override;

protected:
    void build() override;
    void ask() override;
    void onClickBuy(Item* item) override;

private:
    void onGoods(const ServerMessage& message);

    int _shopNo = 1;
};

}  // namespace game

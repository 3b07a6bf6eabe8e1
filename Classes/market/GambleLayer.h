#pragma once

#include <vector>

#include "market/ShopPage.h"

namespace game {

// A table of the gambling den: who buys there knows the price, and nothing else.
class GambleLayer : public ShopPage {
public:
    static GambleLayer* create(int gambleNo) { return make<GambleLayer>(gambleNo); }
    bool init(int gambleNo);

    void refreshWallet() override;
    void onNetworkCallback(const ServerMessage& message) override;

protected:
    void build() override;
    void ask() override;
    void onClickBuy(Item* item) override;

private:
    struct Offer {
        int slotNo;
        int no;  // by which it is bought
    };

    void onGoods(const ServerMessage& message);
    void onWon(const ServerMessage& message);
    void onNewGoods(const ServerMessage& message);

    int _gambleNo = 1;
    std::vector<Offer> _offers;
    Node* _seals = nullptr;
};

}  // namespace game

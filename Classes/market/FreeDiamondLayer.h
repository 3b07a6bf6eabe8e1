#pragma once

#include "model/GameData.h"
#include "toolkit/ListView.h"
#include "toolkit/Popup.h"

namespace game {

struct FreeDiamondGame;

// The maker's other games: whoever installs one gets diamonds for it, once.
class FreeDiamondLayer : public Popup {
public:
    static FreeDiamondLayer* create() { return make<FreeDiamondLayer>(); }
    // Whether there is a game whose diamonds wait.
    static bool hasOffers();

    void onNetworkCallback(const ServerMessage& message) override;

protected:
    void build() override;

private:
    Node* makeRow(const FreeDiamondGame& game, RowPlace place);
    void onClickReceiveBtn(int gameNo);
    void onReceived(const ServerMessage& message);

    ListView* _list = nullptr;
};

}  // namespace game

#pragma once

#include "engine/scene/Node.h"
#include "lib/Game.h"
#include "model/Currency.h"

namespace engine {
class BitmapLabel;
}

namespace game {

class RVKControlButton;

// What the player owns of a currency, as the village and the building menus show it. The diamonds lead to the shop.
class WalletBox : public Node {
public:
    static WalletBox* create(Currency currency) { return make<WalletBox>(currency); }

    bool init(Currency currency);

    // Shows the amount anew, after the player has paid or received something.
    void refresh();

private:
    Currency _currency = Currency::None;
    RVKControlButton* _button = nullptr;
    BitmapLabel* _amount = nullptr;
};

}  // namespace game

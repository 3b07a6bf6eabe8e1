#pragma once

#include "toolkit/Popup.h"

namespace game {

// What a player with a Kakao account can set there: whether the game may send messages.
class AccountLayer : public Popup {
public:
    static AccountLayer* create() { return make<AccountLayer>(); }

    void onNetworkCallback(const ServerMessage& message) override;

protected:
    void build() override;
};

}  // namespace game

#pragma once

#include "core/ServerMessage.h"

namespace game {

// The battle's ear: applies what the server, and through it the other clients, say about the running battle. What they
// name and this client doesn't know is passed over.
class BattleController {
public:
    static void onNetworkCallback(const ServerMessage& message);
};

}  // namespace game

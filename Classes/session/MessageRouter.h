#pragma once

#include "core/ServerMessage.h"

namespace game {

// Hands a message to whom it concerns: pushes that need no screen are dealt with here, everything else is offered to
// the whole-server chat, to the registered screens, oldest first, and last to the battle.
void routeMessage(const ServerMessage& message);

}  // namespace game

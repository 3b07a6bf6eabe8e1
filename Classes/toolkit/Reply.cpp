/*
 * Shows the server's reason if claimRefusal allows it, and otherwise returns null.
 */
#include "toolkit/Reply.h"

#include "toolkit/Alert.h"

namespace game {

Alert* showRefusal(const ServerMessage& message) {
    return message.claimRefusal() ? showMessage(message.getText()) : nullptr;
}

}  // namespace game

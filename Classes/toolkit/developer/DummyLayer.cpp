/*
 * Sends the dummy data request as soon as it is built and passes incoming messages to answer()
 * with that key.
 */
#include "toolkit/developer/DummyLayer.h"

#include "constants/RequestKeys.h"
#include "network/NetworkManager.h"

namespace game {

void DummyLayer::build() {
    NetworkManager::getDumyInfo();
}

void DummyLayer::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<DummyLayer> REPLIES[] = {{KEY_GET_DUMMY_DATA}};
    answer(this, REPLIES, message);
}

}  // namespace game

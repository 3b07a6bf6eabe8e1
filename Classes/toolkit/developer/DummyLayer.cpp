#include "toolkit/developer/DummyLayer.h"

#include "constants/RequestKeys.h"
#include "network/NetworkManager.h"
#include "toolkit/Alert.h"

namespace game {

void DummyLayer::onEnter() {
    Screen::onEnter();
    NetworkManager::getDumyInfo();
}

void DummyLayer::onNetworkCallback(const ServerMessage& message) {
    if (message.is(KEY_GET_DUMMY_DATA) && !message.isSuccess()) showRefusal(message);
}

}  // namespace game

/*
 * Requests data from the server as soon as it is built and removes itself when the answer arrives,
 * after showing a refusal if there was one.
 */
#include "developer/DummyLayer.h"

#include "constants/RequestKeys.h"
#include "network/VillageRequests.h"
#include "toolkit/Reply.h"

namespace game {

void DummyLayer::build() {
    // The game goes on below it.
    setSwallowsTouches(false);
    takeBackKey(this);
    request::getDumyInfo();
}

void DummyLayer::onNetworkCallback(const ServerMessage& message) {
    // Both handlers are the same method, as the layer has to leave in either case.
    static constexpr Reply<DummyLayer> REPLIES[] = {
        {KEY_GET_DUMMY_DATA, &DummyLayer::onAnswer, &DummyLayer::onAnswer},
    };
    answer(this, REPLIES, message);
}

void DummyLayer::onAnswer(const ServerMessage& message) {
    if (message.isRefused()) showRefusal(message);
    removeFromParent();
}

}  // namespace game

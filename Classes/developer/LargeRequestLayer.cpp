/*
 * Sends its request when it is built and stays until the answer comes, letting touches through in
 * the meantime. A refusal is shown before it leaves.
 */
#include "developer/LargeRequestLayer.h"

#include "network/VillageRequests.h"
#include "toolkit/Reply.h"

namespace game {

void LargeRequestLayer::build() {
    // The game goes on below it.
    setSwallowsTouches(false);
    takeBackKey(this);
    request::getDummyData();
}

void LargeRequestLayer::onNetworkCallback(const ServerMessage& message) {
    // One method serves both handlers and tells a refusal apart itself, so that the layer is
    // removed either way.
    static constexpr Reply<LargeRequestLayer> REPLIES[] = {
        {KEY_GET_DUMMY_DATA, &LargeRequestLayer::onAnswer, &LargeRequestLayer::onAnswer},
    };
    answer(this, REPLIES, message);
}

void LargeRequestLayer::onAnswer(const ServerMessage& message) {
    if (message.isRefused()) showRefusal(message);
    removeFromParent();
}

}  // namespace game

#include "lobby/RoomLayer.h"

#include <utility>

namespace game {

bool RoomLayer::init(RoomLayerOptions options) {
    _options = std::move(options);
    return Popup::init();
}

void RoomLayer::build() {
    makePanel({.title = _options.room.roomName});
}

}  // namespace game

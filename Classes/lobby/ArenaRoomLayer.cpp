#include "lobby/ArenaRoomLayer.h"

#include <utility>

namespace game {

bool ArenaRoomLayer::init(ArenaRoomLayerOptions options) {
    _options = std::move(options);
    return Popup::init();
}

void ArenaRoomLayer::build() {
    makePanel({.title = _options.room.roomName});
}

}  // namespace game

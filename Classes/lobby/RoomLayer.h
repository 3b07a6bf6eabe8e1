#pragma once

#include <functional>

#include "lobby/RoomInfo.h"
#include "toolkit/Popup.h"

namespace game {

struct RoomLayerOptions {
    RoomInfo room;
    // The player has left the room, and this popup the screen.
    std::function<void()> closed = {};
};

// Where a party gathers before a dungeon.
class RoomLayer : public Popup {
public:
    static RoomLayer* create(RoomLayerOptions options) { return make<RoomLayer>(std::move(options)); }

    bool init(RoomLayerOptions options);

    ScreenRole getRole() const override { return ScreenRole::Room; }

protected:
    void build() override;

private:
    RoomLayerOptions _options;
};

}  // namespace game

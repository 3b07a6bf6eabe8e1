#pragma once

#include <functional>

#include "lobby/RoomInfo.h"
#include "toolkit/Popup.h"

namespace game {

struct ArenaRoomLayerOptions {
    // Without a number: the player's record and tickets, from where they open a room of their own.
    RoomInfo room;
    // The player has left the arena, and this popup the screen.
    std::function<void()> closed = {};
};

// Where a team gathers before it fights another one.
class ArenaRoomLayer : public Popup {
public:
    static ArenaRoomLayer* create(ArenaRoomLayerOptions options) { return make<ArenaRoomLayer>(std::move(options)); }

    bool init(ArenaRoomLayerOptions options);

    ScreenRole getRole() const override { return ScreenRole::ArenaRoom; }

protected:
    void build() override;

private:
    ArenaRoomLayerOptions _options;
};

}  // namespace game

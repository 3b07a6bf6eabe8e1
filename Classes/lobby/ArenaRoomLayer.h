#pragma once

#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "lobby/RoomScreen.h"

namespace game {

class RoomMap;
class RoomSlotLayer;

struct ArenaRoomLayerOptions {
    RoomInfo room;
    // The player has left the room, and this popup the screen.
    std::function<void()> closed = {};
};

// Where a team of three gathers before it fights another one. The server plays for those who are missing.
class ArenaRoomLayer : public RoomScreen {
public:
    static ArenaRoomLayer* create(ArenaRoomLayerOptions options) { return make<ArenaRoomLayer>(std::move(options)); }

    bool init(ArenaRoomLayerOptions options);

    ScreenRole getRole() const override { return ScreenRole::ArenaRoom; }

protected:
    void build() override;
    void refreshPlace(int place) override;
    std::string getName() const override;

private:
    RoomSlotLayer* makeCard(int place);
    void addRules(Node* panel);

    std::vector<RoomSlotLayer*> _cards;
};

}  // namespace game

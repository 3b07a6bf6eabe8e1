#pragma once

#include "engine/scene/Node.h"
#include "lib/Game.h"

namespace game {

// What the player's guild shows on its building: its notice above, and how many members are online below.
class MapGuildSign : public Node {
public:
    static MapGuildSign* create() { return make<MapGuildSign>(); }

    // Shows the notice of the player's guild as it is now.
    void refreshNotice();
    void refreshPeopleCount();

private:
    Node* _notice = nullptr;
    Node* _peopleCount = nullptr;
};

}  // namespace game

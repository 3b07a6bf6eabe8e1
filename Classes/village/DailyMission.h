#pragma once

#include "engine/scene/Node.h"
#include "lib/Game.h"

namespace engine {
class Label;
}

namespace game {

class VillageScene;

// How many of the day's missions are done, until all rewards are received. A touch leads to the achievements.
class DailyMission : public Node {
public:
    static DailyMission* create(VillageScene* village) { return make<DailyMission>(village); }
    bool init(VillageScene* village);

    // Shows the counts as they are now.
    void refresh();

private:
    void slideIn();

    VillageScene* _village = nullptr;
    Node* _panel = nullptr;
    Label* _words = nullptr;
};

}  // namespace game

#pragma once

#include "core/Game.h"
#include "engine/scene/Layer.h"

namespace game {

class Monster;

// Whom the chosen monster hates, and how much. The player may drag it; the battle hands the touches on.
class BattleAggroLayer : public Layer {
public:
    static BattleAggroLayer* create() { return make<BattleAggroLayer>(); }

    // Anew: somebody came.
    void makeUi() {}
    // Null empties it.
    void updateAggroGage(Monster*) {}
    // As the player's switch says.
    void updateUi() {}

    void onTouchBeganEvent(Touch*) {}
    void onTouchMovedEvent(Touch*) {}
    // Whether the touch was the panel's.
    bool onTouchEndedEvent(Touch*) { return false; }
};

}  // namespace game

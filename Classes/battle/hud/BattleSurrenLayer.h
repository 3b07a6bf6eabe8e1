#pragma once

#include "core/Game.h"
#include "engine/scene/Layer.h"

namespace game {

// Who of the player's side wants to give up; shown while somebody does.
class BattleSurrenLayer : public Layer {
public:
    static BattleSurrenLayer* create() { return make<BattleSurrenLayer>(); }

    void updateUi() {}
};

}  // namespace game

#pragma once

#include <vector>

#include "engine/scene/Layer.h"
#include "lib/Game.h"

namespace engine {
class Label;
class Sprite;
}  // namespace engine

namespace game {

class BCharacter;

// Who of the player's side wants to give up; shown while somebody does. It hangs below its origin.
class BattleSurrenLayer : public Layer {
public:
    static BattleSurrenLayer* create() { return make<BattleSurrenLayer>(); }
    bool init();

    void updateUi();

private:
    struct Member {
        int slot = 0;
        Sprite* mark = nullptr;
        Label* name = nullptr;
    };

    Node* _panel = nullptr;
    std::vector<Member> _members;
};

}  // namespace game

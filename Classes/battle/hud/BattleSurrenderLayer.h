#pragma once

#include <vector>

#include "engine/scene/Layer.h"
#include "lib/Game.h"

namespace engine {
class Label;
class Sprite;
}  // namespace engine

namespace game {

class Hero;

// Who of the player's side wants to give up; shown while somebody does. It hangs below its origin.
class BattleSurrenderLayer : public Layer {
public:
    static constexpr float HEIGHT = 43;

    static BattleSurrenderLayer* create() { return make<BattleSurrenderLayer>(); }
    bool init();

    void updateUi();
    bool hasVotes() const { return _panel->isVisible(); }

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

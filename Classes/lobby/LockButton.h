#pragma once

#include <vector>

#include "core/Game.h"
#include "engine/render/SpriteFrame.h"
#include "engine/scene/Node.h"

namespace engine {
class Sprite;
}

namespace game {

// The padlock of a room: a press closes or opens it.
class LockButton : public Node {
public:
    static LockButton* create() { return make<LockButton>(); }

    bool init() override;

    bool isLocked() const { return _isLocked; }

private:
    void turn();

    std::vector<RefPtr<SpriteFrame>> _frames;  // from closed to open
    Sprite* _lock = nullptr;
    bool _isLocked = false;
};

}  // namespace game

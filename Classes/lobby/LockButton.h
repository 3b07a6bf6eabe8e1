#pragma once

#include "engine/scene/Node.h"
#include "lib/Game.h"

namespace game {

class LockIcon;

// The padlock of a room: a press closes or opens it.
class LockButton : public Node {
public:
    static LockButton* create() { return make<LockButton>(); }

    bool init() override;

    bool isLocked() const;

private:
    void turn();

    LockIcon* _lock = nullptr;
};

}  // namespace game

#pragma once

#include <vector>

#include "engine/render/Sprite.h"
#include "lib/Game.h"

namespace game {

// The padlock of a room or a place; it is seen to close and to open.
class LockIcon : public Sprite {
public:
    static LockIcon* create(bool isLocked) { return make<LockIcon>(isLocked); }
    bool init(bool isLocked);

    void setLocked(bool isLocked);
    bool isLocked() const { return _isLocked; }

private:
    std::vector<RefPtr<SpriteFrame>> _frames;  // from closed to open
    bool _isLocked = false;
};

}  // namespace game

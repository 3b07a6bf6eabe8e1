/*
 * Draws a padlock from the cells of one picture, red while locked, and plays through them when its
 * state changes.
 */
#include "lobby/LockIcon.h"

#include <algorithm>

#include "constants/Colours.h"
#include "engine/action/Action.h"

namespace game {

bool LockIcon::init(bool isLocked) {
    _frames = cutIntoCells("lock.png", 3, 1);
    _isLocked = isLocked;
    setColor(isLocked ? COLOR_RED : WHITE);
    return !_frames.empty() && Sprite::init(isLocked ? _frames.front() : _frames.back());
}

void LockIcon::setLocked(bool isLocked) {
    // Setting the same state again must not replay the movement.
    if (isLocked == _isLocked) return;
    _isLocked = isLocked;
    setColor(isLocked ? COLOR_RED : WHITE);
    std::vector<RefPtr<SpriteFrame>> frames = _frames;
    // Closing plays a reversed copy; _frames keeps its order for the next turn.
    if (isLocked) std::ranges::reverse(frames);
    stopAllActions();
    runAction(action::animate({.frames = std::move(frames)}));
}

}  // namespace game

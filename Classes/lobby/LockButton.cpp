#include "lobby/LockButton.h"

#include <algorithm>

#include "constants/Colours.h"
#include "core/SoundManager.h"
#include "engine/action/Action.h"
#include "engine/render/Sprite.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"

namespace game {

bool LockButton::init() {
    _frames = cutIntoCells("lock.png", 3, 1);
    if (_frames.empty()) return false;
    setContentSize(_frames.back()->getSize());
    auto* button = RVKControlButton::create({}, getContentSize());
    button->onClick([this](Control*) { turn(); });
    addAt(this, button, centreOf(this));
    _lock = addAt(button, Sprite::create(_frames.back()), centreOf(button));
    return Node::init();
}

void LockButton::turn() {
    SoundManager::playSound(CHANNEL_EFFECT, "fx_door.mp3");
    _isLocked = !_isLocked;
    _lock->setColor(_isLocked ? COLOR_RED : WHITE);
    std::vector<RefPtr<SpriteFrame>> frames = _frames;
    if (_isLocked) std::reverse(frames.begin(), frames.end());
    _lock->stopAllActions();
    _lock->runAction(action::animate({.frames = frames}));
}

}  // namespace game

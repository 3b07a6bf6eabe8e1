/*
 * Lays a LockIcon on a button of the same size and turns it with a sound at each press. The icon
 * alone holds the state, which starts as open.
 */
#include "lobby/LockButton.h"

#include "core/SoundManager.h"
#include "lobby/LockIcon.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"

namespace game {

bool LockButton::init() {
    _lock = LockIcon::create(false);
    if (!_lock) return false;
    // Comes before the button, whose size and place are taken from it.
    setContentSize(_lock->getContentSize());
    auto* button = RVKControlButton::create({}, getContentSize());
    button->onClick([this] { turn(); });
    addAt(this, button, centreOf(this));
    addAt(button, _lock, centreOf(button));
    return Node::init();
}

bool LockButton::isLocked() const {
    return _lock->isLocked();
}

void LockButton::turn() {
    SoundManager::playSound(CHANNEL_EFFECT, "fx_door.mp3");
    _lock->setLocked(!_lock->isLocked());
}

}  // namespace game

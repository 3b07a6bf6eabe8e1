/*
 * Moves a node to a random offset from the position it had at the start, not from the last one, so
 * the offsets don't add up.
 */
#include "lib/Shake.h"

#include "engine/base/Clock.h"
#include "engine/scene/Node.h"

namespace game {

Shake* Shake::createWithStrength(float seconds, float strengthX, float strengthY) {
    auto* shake = new Shake(seconds, {strengthX, strengthY});
    shake->autorelease();
    return shake;
}

void Shake::startWithTarget(Node* target) {
    Action::startWithTarget(target);
    _start = target->getPosition();
}

void Shake::update(float progress) {
    // At strength 10 and progress 0.5, a random 0.75 gives an offset of 2.5 and a random 0.25
    // gives -2.5.
    const auto jitter = [progress](float strength) { return (randomFloat() * 2 - 1) * strength * progress; };
    const float x = jitter(_strength.x);
    _target->setPosition(_start + Vec2{x, jitter(_strength.y)});
}

void Shake::stop() {
    if (_target) _target->setPosition(_start);
    Action::stop();
}

}  // namespace game

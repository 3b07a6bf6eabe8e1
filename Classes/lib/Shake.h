#pragma once

#include "engine/action/Action.h"
#include "engine/base/Types.h"
#include "lib/Game.h"

namespace game {

// Jitters a node around its place, ever wider, and puts it back in the end.
class Shake : public Action {
public:
    static Shake* create(float seconds, float strength) { return createWithStrength(seconds, strength, strength); }
    static Shake* createWithStrength(float seconds, float strengthX, float strengthY);

    void startWithTarget(Node* target) override;
    void update(float progress) override;
    void stop() override;
    Action* clone() const override { return createWithStrength(_duration, _strength.x, _strength.y); }

private:
    Shake(float seconds, Vec2 strength) : Action(seconds), _strength(strength) {}

    Vec2 _strength;
    Vec2 _start;
};

}  // namespace game

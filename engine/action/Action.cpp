/*
 * Implements the ready-made actions and the functions in namespace action that hand them out as
 * plain Action pointers; the classes have internal linkage, so other source files create them
 * through those functions. startWithTarget notes the state of the node, update turns a progress
 * from 0 to 1 into a property of it, and stop clears up where something must not stay. An update
 * that needs a start value therefore relies on startWithTarget having run. clone copies the
 * settings and not the running state, so a copy can start on another node.
 */
#include "engine/action/Action.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/render/Sprite.h"
#include "engine/scene/Node.h"

namespace engine {
namespace {

// Makes an action and gives up the reference that came with new. A caller who wants to keep the
// result has to retain it.
template <class T, class... Args>
Action* create(Args&&... args) {
    auto* action = new T(std::forward<Args>(args)...);
    action->autorelease();
    return action;
}

float mix(float from, float to, float progress) {
    return from + (to - from) * progress;
}
Vec2 mix(Vec2 from, Vec2 to, float progress) {
    return from + (to - from) * progress;
}
// Mixes in float, so falling values need no signed arithmetic, and clamps before narrowing. From
// 200 to 255 at progress 1.2 the result is 266, which would wrap round to 10 as a byte; clamped,
// it stays 255.
uint8_t mix(uint8_t from, uint8_t to, float progress) {
    const float mixed = mix(static_cast<float>(from), static_cast<float>(to), progress);
    return static_cast<uint8_t>(std::lround(std::clamp(mixed, 0.0f, 255.0f)));
}

// Does its whole work in update, whatever the progress. Each call of update runs the function
// again.
class Instant : public Action {
public:
    using Function = std::function<void(Node*)>;

    // Takes a function that makes the opposite, not a finished action: show and hide name each
    // other, and building both at once would never end.
    explicit Instant(Function function, Action* (*reverse)() = nullptr)
        : _function(std::move(function)), _reverse(reverse) {}

    void update(float) override { _function(_target); }
    Action* clone() const override { return create<Instant>(_function, _reverse); }
    // Null where no opposite was given, as for place, removeSelf and the two calls. Whoever
    // reverses such an action must expect that.
    Action* reverse() const override { return _reverse ? _reverse() : nullptr; }

private:
    Function _function;
    Action* (*_reverse)();
};

class Delay : public Action {
public:
    explicit Delay(float seconds) : Action(seconds) {}

    // Empty because only the duration counts; a wait is also the same in both directions, so
    // reverse is a plain copy.
    void update(float) override {}
    Action* clone() const override { return create<Delay>(_duration); }
    Action* reverse() const override { return clone(); }
};

// --- Place ---

class MoveTo : public Action {
public:
    MoveTo(float seconds, Vec2 end) : Action(seconds), _end(end) {}

    // The start is read here and not in the constructor, so an action made early still sets out
    // from where the node is when its turn comes.
    void startWithTarget(Node* target) override {
        Action::startWithTarget(target);
        _start = target->getPosition();
    }
    void update(float progress) override { _target->setPosition(mix(_start, _end, progress)); }
    Action* clone() const override { return create<MoveTo>(_duration, _end); }

private:
    Vec2 _start;
    Vec2 _end;
};

// A way that starts wherever the node is. Several of them at a time add up.
class RelativeMove : public Action {
public:
    using Action::Action;

    void startWithTarget(Node* target) override {
        Action::startWithTarget(target);
        _start = _last = target->getPosition();
    }
    // Whatever moved the node since the last update is added to the start, so other movers are
    // kept and not overwritten. Example: start 0, distance 100, at progress 0.5 _last is 50.
    // Something else shifts the node to 60; at 0.6 the start becomes 10 and the node goes to 70.
    void update(float progress) override {
        _start += _target->getPosition() - _last;
        _last = _start + wayAt(progress);
        _target->setPosition(_last);
    }

protected:
    // Must return the whole way from the start up to this progress, not the step since the last
    // update, because the result is added to _start each time.
    virtual Vec2 wayAt(float progress) const = 0;

private:
    Vec2 _start;
    Vec2 _last;
};

class MoveBy : public RelativeMove {
public:
    MoveBy(float seconds, Vec2 distance) : RelativeMove(seconds), _distance(distance) {}

    Action* clone() const override { return create<MoveBy>(_duration, _distance); }
    Action* reverse() const override { return create<MoveBy>(_duration, -_distance); }

private:
    Vec2 wayAt(float progress) const override { return _distance * progress; }

    Vec2 _distance;
};

class JumpBy : public RelativeMove {
public:
    JumpBy(float seconds, Vec2 distance, float height, int jumps)
        : RelativeMove(seconds), _distance(distance), _height(height), _jumps(jumps) {}

    Action* clone() const override { return create<JumpBy>(_duration, _distance, _height, _jumps); }
    // Only the distance is negated. The height keeps its sign, so the way back hops upwards too.
    Action* reverse() const override { return create<JumpBy>(_duration, -_distance, _height, _jumps); }

private:
    Vec2 wayAt(float progress) const override {
        // The fraction within the current hop. With two jumps, progress 0.25 gives 0.5, the top,
        // where 4 * 0.5 * 0.5 makes exactly the full height; 0.5 gives 0, back on the line. From
        // progress 1 on the hop is dropped, so the node lands at the plain distance.
        const float jump = progress < 1 ? std::fmod(progress * static_cast<float>(_jumps), 1.0f) : 0;
        return _distance * progress + Vec2{0, _height * 4 * jump * (1 - jump)};
    }

    Vec2 _distance;
    float _height;
    int _jumps;
};

class CurveTo : public Action {
public:
    CurveTo(float seconds, Vec2 control1, Vec2 control2, Vec2 end)
        : Action(seconds), _control1(control1), _control2(control2), _end(end) {}

    void startWithTarget(Node* target) override {
        Action::startWithTarget(target);
        _start = target->getPosition();
    }
    // A cubic Bézier curve. The four weights add up to 1; at t = 0.5 they are 1/8, 3/8, 3/8 and
    // 1/8. The curve begins at _start and ends at _end, while the control points only pull it.
    void update(float t) override {
        const float rest = 1 - t;
        _target->setPosition(_start * (rest * rest * rest) + _control1 * (3 * t * rest * rest) +
                             _control2 * (3 * t * t * rest) + _end * (t * t * t));
    }
    Action* clone() const override { return create<CurveTo>(_duration, _control1, _control2, _end); }

private:
    Vec2 _start;
    Vec2 _control1;
    Vec2 _control2;
    Vec2 _end;
};

// --- Looks ---

class ScaleTo : public Action {
public:
    ScaleTo(float seconds, Vec2 end) : Action(seconds), _end(end) {}

    void startWithTarget(Node* target) override {
        Action::startWithTarget(target);
        // Both axes are kept apart, so a node that is stretched unevenly reaches the end scale
        // smoothly on each.
        _start = {target->getScaleX(), target->getScaleY()};
    }
    void update(float progress) override {
        const Vec2 scale = mix(_start, _end, progress);
        _target->setScale(scale.x, scale.y);
    }
    Action* clone() const override { return create<ScaleTo>(_duration, _end); }

private:
    Vec2 _start;
    Vec2 _end;
};

// Turns the shorter way.
class RotateTo : public Action {
public:
    RotateTo(float seconds, float end) : Action(seconds), _end(end) {}

    void startWithTarget(Node* target) override {
        Action::startWithTarget(target);
        // remainder brings the difference into -180 to 180. From 350 to 10 the difference is -340,
        // which becomes 20.
        _way = std::remainder(_end - target->getRotation(), 360.0f);
    }
    // Counts back from the end, so progress 1 gives exactly _end. In the example it runs from -10,
    // which looks the same as 350, up to 10.
    void update(float progress) override { _target->setRotation(_end - _way * (1 - progress)); }
    Action* clone() const override { return create<RotateTo>(_duration, _end); }

private:
    float _end;
    float _way = 0;
};

class RotateBy : public Action {
public:
    RotateBy(float seconds, float angle) : Action(seconds), _angle(angle) {}

    // A rotation of 725 becomes 5, which looks the same. Only the start is reduced: an _angle of
    // 720 still makes two full turns.
    void startWithTarget(Node* target) override {
        Action::startWithTarget(target);
        // A light that turns for ever must not lose its precision.
        _start = std::fmod(target->getRotation(), 360.0f);
    }
    void update(float progress) override { _target->setRotation(_start + _angle * progress); }
    Action* clone() const override { return create<RotateBy>(_duration, _angle); }
    Action* reverse() const override { return create<RotateBy>(_duration, -_angle); }

private:
    float _angle;
    float _start = 0;
};

class FadeTo : public Action {
public:
    FadeTo(float seconds, int opacity) : Action(seconds), _end(static_cast<float>(opacity)) {}

    void startWithTarget(Node* target) override {
        Action::startWithTarget(target);
        _start = static_cast<float>(target->getOpacity());
    }
    void update(float progress) override {
        // Rounds rather than cuts off, so that a float slightly below a whole number does not lose
        // a step.
        _target->setOpacity(static_cast<int>(std::lround(mix(_start, _end, progress))));
    }
    Action* clone() const override { return create<FadeTo>(_duration, static_cast<int>(_end)); }

protected:
    float _start = 0;
    float _end;
};

class FadeIn : public FadeTo {
public:
    explicit FadeIn(float seconds) : FadeTo(seconds, 255) {}

    void startWithTarget(Node* target) override {
        FadeTo::startWithTarget(target);
        // What is fully there already appears anew.
        if (_start != _end) return;
        // Applies only to a node at 255, which would otherwise fade from 255 to 255. One at 100
        // goes on from 100. The node is made invisible at once, so it does not show in full before
        // the first update.
        _start = 0;
        target->setOpacity(0);
    }
    Action* clone() const override { return create<FadeIn>(_duration); }
    // Goes through the factory function because FadeOut is defined only below.
    Action* reverse() const override { return action::fadeOut(_duration); }
};

class FadeOut : public FadeTo {
public:
    explicit FadeOut(float seconds) : FadeTo(seconds, 0) {}

    Action* clone() const override { return create<FadeOut>(_duration); }
    Action* reverse() const override { return action::fadeIn(_duration); }
};

class TintTo : public Action {
public:
    TintTo(float seconds, Color3B end) : Action(seconds), _end(end) {}

    void startWithTarget(Node* target) override {
        Action::startWithTarget(target);
        _start = target->getColor();
    }
    // Each channel is mixed by the byte version of mix, which rounds and clamps it separately.
    void update(float progress) override {
        _target->setColor(
            {mix(_start.r, _end.r, progress), mix(_start.g, _end.g, progress), mix(_start.b, _end.b, progress)});
    }
    Action* clone() const override { return create<TintTo>(_duration, _end); }

private:
    Color3B _start;
    Color3B _end;
};

class Blink : public Action {
public:
    Blink(float seconds, int times) : Action(seconds), _times(times) {}

    // Each of the _times rounds is hidden in its first half and shown in its second. At progress 1
    // the fraction is 0 again, which leaves the node hidden until stop shows it.
    void update(float progress) override {
        _target->setVisible(std::fmod(progress * static_cast<float>(_times), 1.0f) > 0.5f);
    }
    // In sight, whatever it was at the start: another blink may have hidden it just then.
    void stop() override {
        // The target is checked so that stop also works without one, and it is used before
        // Action::stop.
        if (_target) _target->setVisible(true);
        Action::stop();
    }
    Action* clone() const override { return create<Blink>(_duration, _times); }
    Action* reverse() const override { return clone(); }

private:
    int _times;
};

// Works from given angles and never reads the node, so it needs no startWithTarget and the first
// update sets the node to _from. The reverse of 0 by 180 is 180 by -180.
class Flip : public Action {
public:
    Flip(float seconds, float from, float by) : Action(seconds), _from(from), _by(by) {}

    void update(float progress) override { _target->setFlip(_from + _by * progress); }
    Action* clone() const override { return create<Flip>(_duration, _from, _by); }
    Action* reverse() const override { return create<Flip>(_duration, _from + _by, -_by); }

private:
    float _from;
    float _by;
};

// --- Pictures and numbers ---

class Animate : public Action {
public:
    // The frames are counted before they are moved away, since a base class is initialised before
    // the members. Eight frames at 0.1 seconds make a duration of 0.8.
    explicit Animate(AnimationOptions options)
        : Action(static_cast<float>(options.frames.size()) * options.delayPerFrame), _options(std::move(options)) {}

    // On a node that is not a Sprite the cast gives null, and update and stop then leave the
    // picture alone. _shown is set to -1, which no index equals, so update(0) puts up the first
    // frame immediately, also on a restart.
    void startWithTarget(Node* target) override {
        Action::startWithTarget(target);
        _sprite = dynamic_cast<Sprite*>(target);
        if (_sprite) _original = _sprite->getFrame();
        _shown = -1;
        update(0);
    }
    void update(float progress) override {
        const int count = static_cast<int>(_options.frames.size());
        if (!_sprite || count == 0) return;
        // With four frames, progress 0.25 may come out as 0.9999 instead of 1; ROUNDING lifts it
        // to the second frame. Progress 1 would give 4 and is held at 3, the last frame.
        const int index = std::clamp(static_cast<int>(progress * static_cast<float>(count) + ROUNDING), 0, count - 1);
        // exchange stores the new index and returns the old one, so the sprite is touched only
        // when the frame changes.
        if (std::exchange(_shown, index) != index) _sprite->setFrame(_options.frames[static_cast<size_t>(index)]);
    }
    // The original goes back while _sprite is still set; then both are let go, so that a second
    // stop changes no picture.
    void stop() override {
        if (_sprite && _options.restoreOriginalFrame) _sprite->setFrame(_original);
        _sprite = nullptr;
        _original = nullptr;
        Action::stop();
    }
    Action* clone() const override { return create<Animate>(_options); }
    Action* reverse() const override {
        AnimationOptions reversed = _options;
        std::reverse(reversed.frames.begin(), reversed.frames.end());
        return create<Animate>(std::move(reversed));
    }

private:
    // A frame's time may come a hair too early.
    static constexpr float ROUNDING = 1e-3f;

    AnimationOptions _options;
    Sprite* _sprite = nullptr;
    // Holds a reference, because the sprite itself shows other frames in the meantime.
    RefPtr<SpriteFrame> _original;
    int _shown = -1;
};

class Tween : public Action {
public:
    using Function = std::function<void(Node*, float)>;

    Tween(float seconds, float from, float to, Function function)
        : Action(seconds), _from(from), _to(to), _function(std::move(function)) {}

    void update(float progress) override { _function(_target, mix(_from, _to, progress)); }
    Action* clone() const override { return create<Tween>(_duration, _from, _to, _function); }
    // Swaps the ends and keeps the function, which then receives the same values in falling order.
    Action* reverse() const override { return create<Tween>(_duration, _to, _from, _function); }

private:
    float _from;
    float _to;
    Function _function;
};

}  // namespace

namespace action {

Action* show() {
    return create<Instant>([](Node* node) { node->setVisible(true); }, &hide);
}
Action* hide() {
    return create<Instant>([](Node* node) { node->setVisible(false); }, &show);
}
Action* place(Vec2 position) {
    return create<Instant>([position](Node* node) { node->setPosition(position); });
}
// The former parent is not remembered, so there is no reverse.
Action* removeSelf() {
    return create<Instant>([](Node* node) { node->removeFromParent(); });
}
// The function is copied along with each clone. Whatever it captures by pointer or reference must
// still exist when the action runs.
Action* call(std::function<void()> function) {
    return create<Instant>([function = std::move(function)](Node*) { function(); });
}
// An empty function is accepted here and throws std::bad_function_call only when the action runs.
Action* callWithNode(std::function<void(Node*)> function) {
    return create<Instant>(std::move(function));
}

Action* delay(float seconds) {
    return create<Delay>(seconds);
}
Action* moveTo(float seconds, Vec2 position) {
    return create<MoveTo>(seconds, position);
}
Action* moveBy(float seconds, Vec2 distance) {
    return create<MoveBy>(seconds, distance);
}
Action* scaleTo(float seconds, float scale) {
    return scaleTo(seconds, scale, scale);
}
Action* scaleTo(float seconds, float scaleX, float scaleY) {
    return create<ScaleTo>(seconds, Vec2{scaleX, scaleY});
}
Action* rotateTo(float seconds, float degrees) {
    return create<RotateTo>(seconds, degrees);
}
Action* rotateBy(float seconds, float degrees) {
    return create<RotateBy>(seconds, degrees);
}
Action* fadeIn(float seconds) {
    return create<FadeIn>(seconds);
}
Action* fadeOut(float seconds) {
    return create<FadeOut>(seconds);
}
Action* fadeTo(float seconds, int opacity) {
    return create<FadeTo>(seconds, opacity);
}
Action* tintTo(float seconds, Color3B color) {
    return create<TintTo>(seconds, color);
}
Action* blink(float seconds, int times) {
    return create<Blink>(seconds, times);
}
Action* jumpBy(float seconds, Vec2 distance, float height, int jumps) {
    return create<JumpBy>(seconds, distance, height, jumps);
}
Action* curveTo(float seconds, Vec2 control1, Vec2 control2, Vec2 end) {
    return create<CurveTo>(seconds, control1, control2, end);
}
Action* animate(AnimationOptions options) {
    return create<Animate>(std::move(options));
}
Action* flip(float seconds, float fromDegrees, float byDegrees) {
    return create<Flip>(seconds, fromDegrees, byDegrees);
}
// Wraps the function to drop the node, which Tween passes as the first argument.
Action* tween(float seconds, float from, float to, std::function<void(float)> function) {
    return create<Tween>(seconds, from, to, [function = std::move(function)](Node*, float value) { function(value); });
}

}  // namespace action

}  // namespace engine

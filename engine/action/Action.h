#pragma once

#include <functional>
#include <vector>

#include "engine/base/Ref.h"
#include "engine/base/Types.h"

namespace engine {

class Node;
class SpriteFrame;

// Something a node does over time. `Node::runAction` starts it; the functions in `action` below make them.
class Action : public Ref {
public:
    float getDuration() const { return _duration; }
    void setTag(int tag) { _tag = tag; }
    int getTag() const { return _tag; }
    Node* getTarget() const { return _target; }

    virtual void startWithTarget(Node* target) { _target = target; }
    // `progress` runs from 0 to 1; an instant action is called once, with 1.
    virtual void update(float progress) = 0;
    virtual void stop() { _target = nullptr; }
    virtual Action* clone() const = 0;
    // Makes the action that leads back; null for actions that have none.
    virtual Action* reverse() const { return nullptr; }

protected:
    explicit Action(float duration = 0) : _duration(duration) {}

    Node* _target = nullptr;
    float _duration;

private:
    friend class ActionRun;

    int _tag = -1;
};

// How an action gains and loses speed. The first three curves go by a rate, the elastic ones by a period.
enum class Ease {
    In,
    Out,
    InOut,
    ExponentialIn,
    ExponentialOut,
    ExponentialInOut,
    SineIn,
    SineOut,
    SineInOut,
    BackIn,
    BackOut,
    BackInOut,
    BounceIn,
    BounceOut,
    BounceInOut,
    ElasticIn,
    ElasticOut,
    ElasticInOut,
};

struct AnimationOptions {
    std::vector<RefPtr<SpriteFrame>> frames;
    float delayPerFrame = 0.1f;
    bool restoreOriginalFrame = false;  // otherwise the last frame stays
};

namespace action {

// Instant
Action* show();
Action* hide();
Action* place(Vec2 position);
Action* removeSelf();
Action* call(std::function<void()> function);
Action* callWithNode(std::function<void(Node*)> function);

// Timed
Action* delay(float seconds);
Action* moveTo(float seconds, Vec2 position);
Action* moveBy(float seconds, Vec2 distance);
Action* scaleTo(float seconds, float scale);
Action* scaleTo(float seconds, float scaleX, float scaleY);
Action* rotateTo(float seconds, float degrees);
Action* rotateBy(float seconds, float degrees);
Action* fadeIn(float seconds);
Action* fadeOut(float seconds);
Action* fadeTo(float seconds, int opacity);
Action* tintTo(float seconds, Color3B color);
Action* blink(float seconds, int times);
Action* jumpBy(float seconds, Vec2 distance, float height, int jumps);
// Moves along a cubic curve; the control points and the end are absolute.
Action* curveTo(float seconds, Vec2 control1, Vec2 control2, Vec2 end);
Action* animate(AnimationOptions options);
// Turns the node about its vertical axis, from an angle by a further one.
Action* flip(float seconds, float fromDegrees, float byDegrees);
// Hands the function numbers that go from one value to the other.
Action* tween(float seconds, float from, float to, std::function<void(float)> function);

// Actions made of others. Null parts are left out.
Action* sequence(const std::vector<Action*>& actions);
Action* together(const std::vector<Action*>& actions);
Action* repeat(Action* action, int times);
Action* repeatForever(Action* action);
// Bends an action's time. `parameter` is the rate of In, Out and InOut (default 2) or the elastic period (default 0.3).
Action* ease(Ease ease, Action* action, float parameter = 0);

}  // namespace action

}  // namespace engine

/*
 * Changes the pace of an action without changing its length. Eased stands between the driver and
 * the inner action and passes on a bent progress, which a curve makes from the plain one. The
 * curves are written as ways in, for the most part; out and inOut derive the others from them, and
 * EASES ties each Ease to its curve and default parameter.
 */
#include <cmath>
#include <numbers>

#include "engine/action/Action.h"

namespace engine {
namespace {

constexpr float PI = std::numbers::pi_v<float>;

constexpr float DEFAULT_RATE = 2;
constexpr float DEFAULT_PERIOD = 0.3f;
// How far the back eases swing beyond the end.
constexpr float OVERSHOOT = 1.70158f;
constexpr float OVERSHOOT_IN_OUT = OVERSHOOT * 1.525f;

using Curve = float (*)(float progress, float parameter);

// The way out is the way in, seen from the end; in and out is half of each.
template <Curve IN>
float out(float t, float parameter) {
    // For example, out<sine> at 0.25 is 1 - sine(0.75), about 0.38.
    return 1 - IN(1 - t, parameter);
}

template <Curve IN>
float inOut(float t, float parameter) {
    // With a rate of 2, 0.25 gives 0.5 squared, halved, so 0.125, and 0.75 gives 0.875. The halves
    // meet at 0.5, as the curves end at 1.
    return t < 0.5f ? IN(t * 2, parameter) / 2 : 1 - IN(2 - t * 2, parameter) / 2;
}

float power(float t, float rate) {
    return std::pow(t, rate);
}

// Seen from the end, a rate below 1 would leave half of the way to the last frame.
float powerOut(float t, float rate) {
    return std::pow(t, 1 / rate);
}

float exponential(float t, float) {
    // The power alone would still be 1/1024 at 0.
    return t <= 0 ? 0 : std::exp2(10 * (t - 1));
}

float sine(float t, float) {
    return 1 - std::cos(t * PI / 2);
}

// Dips below 0 by about a tenth before it climbs to 1.
float back(float t, float) {
    return t * t * ((OVERSHOOT + 1) * t - OVERSHOOT);
}

// Dips by about a fifth, so that a tenth remains once inOut has halved it.
float backWide(float t, float) {
    return t * t * ((OVERSHOOT_IN_OUT + 1) * t - OVERSHOOT_IN_OUT);
}

// Four arcs of one parabola, measured from the end. They meet at 0, and the lower ones peak at
// 1/4, 1/16 and 1/64.
float bounce(float t, float) {
    constexpr float STEEPNESS = 7.5625f;
    float rest = 1 - t;
    if (rest < 1 / 2.75f) return 1 - STEEPNESS * rest * rest;
    if (rest < 2 / 2.75f) {
        rest -= 1.5f / 2.75f;
        return 1 - (STEEPNESS * rest * rest + 0.75f);
    }
    if (rest < 2.5f / 2.75f) {
        rest -= 2.25f / 2.75f;
        return 1 - (STEEPNESS * rest * rest + 0.9375f);
    }
    rest -= 2.625f / 2.75f;
    return 1 - (STEEPNESS * rest * rest + 0.984375f);
}

float elastic(float t, float period) {
    // The shift by a quarter period makes the sine -1 at t = 1, so the curve ends at 1 for any
    // period.
    return -std::exp2(10 * (t - 1)) * std::sin((t - 1 - period / 4) * 2 * PI / period);
}

struct EaseRow {
    Curve curve;
    float defaultParameter;
};

// Indexed by the value of Ease, so the rows must keep the order of the enum.
constexpr EaseRow EASES[] = {
    {power, DEFAULT_RATE},
    {powerOut, DEFAULT_RATE},
    {inOut<power>, DEFAULT_RATE},
    {exponential, 0},
    {out<exponential>, 0},
    {inOut<exponential>, 0},
    {sine, 0},
    {out<sine>, 0},
    {inOut<sine>, 0},
    {back, 0},
    {out<back>, 0},
    {inOut<backWide>, 0},
    {bounce, 0},
    {out<bounce>, 0},
    {inOut<bounce>, 0},
    {elastic, DEFAULT_PERIOD},
    {out<elastic>, DEFAULT_PERIOD},
    {inOut<elastic>, DEFAULT_PERIOD},
};

class Eased : public Action {
public:
    Eased(Ease ease, Action* action, float parameter)
        : Action(action->getDuration()), _ease(ease), _parameter(parameter), _action(action) {}

    void startWithTarget(Node* target) override {
        Action::startWithTarget(target);
        _action->startWithTarget(target);
    }

    void update(float progress) override {
        const EaseRow& row = EASES[static_cast<int>(_ease)];
        // The ends go through unbent: elastic isn't exactly 0 at 0, and a composite needs a full 1
        // to finish its parts.
        const bool atAnEnd = progress <= 0 || progress >= 1;
        _action->update(atAnEnd ? progress : row.curve(progress, _parameter > 0 ? _parameter : row.defaultParameter));
    }

    void stop() override {
        _action->stop();
        Action::stop();
    }

    Action* clone() const override { return action::ease(_ease, _action->clone(), _parameter); }

    // The ease stays the same on the way back: In remains In.
    Action* reverse() const override {
        Action* reversed = _action->reverse();
        return reversed ? action::ease(_ease, reversed, _parameter) : nullptr;
    }

private:
    Ease _ease;
    float _parameter;
    RefPtr<Action> _action;
};

}  // namespace

namespace action {

// A null action comes back as null, which sequence() and together() leave out.
Action* ease(Ease ease, Action* action, float parameter) {
    // What has no end has no pace either.
    if (!action || std::isinf(action->getDuration())) return action;
    auto* eased = new Eased(ease, action, parameter);
    eased->autorelease();
    return eased;
}

}  // namespace action

}  // namespace engine

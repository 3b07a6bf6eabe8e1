/*
 * Builds actions out of others: in a row, side by side, or over and over. The classes keep no
 * clock; an ActionRun calls begin() to have the first parts listed and proceed() whenever one of
 * them ends, and false tells it that the composite is over. Each class counts its progress in a
 * field that begin() sets anew, so an action can be played again, but one object can't be in two
 * places at the same time.
 */
#include <algorithm>
#include <limits>
#include <numeric>

#include "engine/action/ActionRun.h"

namespace engine {
namespace {

using Parts = std::vector<RefPtr<Action>>;

// Copies the parts as well, since they hold their own state of play.
Parts cloneAll(const Parts& parts) {
    Parts clones;
    for (const auto& part : parts) clones.emplace_back(part->clone());
    return clones;
}

// Empty when one of them has no way back.
Parts reverseAll(const Parts& parts) {
    Parts reversed;
    for (const auto& part : parts) {
        reversed.emplace_back(part->reverse());
        if (!reversed.back()) return {};
    }
    return reversed;
}

class Sequence : public CompositeAction {
public:
    static Sequence* create(Parts parts) {
        auto* sequence = new Sequence(std::move(parts));
        sequence->autorelease();
        return sequence;
    }

    void begin(ActionRun& run, size_t place, double time) override {
        _next = 0;
        proceed(run, place, time);
    }

    // Each part takes the place its predecessor left. With parts of 1 s and 2 s begun at 0, the
    // second begins at 1 and the call at 3 returns false.
    bool proceed(ActionRun& run, size_t place, double time) override {
        if (_next == _parts.size()) return false;
        run.begin(_parts[_next++], this, place, time);
        return true;
    }

    Action* clone() const override { return create(cloneAll(_parts)); }

    Action* reverse() const override {
        Parts reversed = reverseAll(_parts);
        // The way back starts with the last part: A, B becomes B reversed, then A reversed.
        std::reverse(reversed.begin(), reversed.end());
        return reversed.empty() ? nullptr : create(std::move(reversed));
    }

private:
    // The length is the sum of the parts; one endless part makes it infinite, which ease() looks
    // for.
    explicit Sequence(Parts parts)
        : CompositeAction(std::accumulate(parts.begin(), parts.end(), 0.0f,
                                          [](float sum, const auto& part) { return sum + part->getDuration(); })),
          _parts(std::move(parts)) {}

    Parts _parts;
    size_t _next = 0;
};

class Together : public CompositeAction {
public:
    static Together* create(Parts parts) {
        auto* together = new Together(std::move(parts));
        together->autorelease();
        return together;
    }

    // With A, B and C at place 2, C goes in first, then B, then A, each at 2, which leaves A, B,
    // C. So the last part is the first to be started.
    void begin(ActionRun& run, size_t place, double time) override {
        _open = _parts.size();
        // Backwards, as each one pushes those behind it aside.
        for (auto part = _parts.rbegin(); part != _parts.rend(); ++part) run.begin(*part, this, place, time);
    }

    // Over when the last open part ends: three parts give true, true, false.
    bool proceed(ActionRun&, size_t, double) override { return --_open > 0; }

    Action* clone() const override { return create(cloneAll(_parts)); }

    Action* reverse() const override {
        Parts reversed = reverseAll(_parts);
        return reversed.empty() ? nullptr : create(std::move(reversed));
    }

private:
    explicit Together(Parts parts)
        : CompositeAction(
              std::accumulate(parts.begin(), parts.end(), 0.0f,
                              [](float longest, const auto& part) { return std::max(longest, part->getDuration()); })),
          _parts(std::move(parts)) {}

    Parts _parts;
    size_t _open = 0;
};

// Can't come in through repeat(), which turns counts below 1 into a delay.
constexpr int ENDLESS = -1;

class Repeat : public CompositeAction {
public:
    static Repeat* create(Action* action, int times) {
        auto* repeat = new Repeat(action, times);
        repeat->autorelease();
        return repeat;
    }

    void begin(ActionRun& run, size_t place, double time) override {
        _left = _times;
        beginRound(run, place, time);
    }

    bool proceed(ActionRun& run, size_t place, double time) override {
        // With 3 times, `_left` goes to 2, 1 and 0, and the third round is the last. Endless
        // repeats skip the count.
        if (_times != ENDLESS && --_left == 0) return false;
        // Endless rounds without a length would never let the frame end.
        const bool stands = _times == ENDLESS && time - _roundStart < SHORTEST_ROUND;
        // An instant call repeated forever thus comes 60 times in a second of the run's time,
        // while a counted repeat of it plays its rounds at one and the same moment.
        beginRound(run, place, stands ? time + FRAME : time);
        return true;
    }

    Action* clone() const override { return create(_action->clone(), _times); }

    Action* reverse() const override {
        Action* reversed = _action->reverse();
        return reversed ? create(reversed, _times) : nullptr;
    }

private:
    static constexpr double SHORTEST_ROUND = 1e-4;
    static constexpr double FRAME = 1.0 / 60;

    Repeat(Action* action, int times)
        : CompositeAction(times == ENDLESS ? std::numeric_limits<float>::infinity()
                                           : action->getDuration() * static_cast<float>(times)),
          _action(action),
          _times(times) {}

    void beginRound(ActionRun& run, size_t place, double time) {
        _roundStart = time;
        run.begin(_action, this, place, time);
    }

    RefPtr<Action> _action;
    int _times;
    int _left = 0;
    // Includes the extra frame, if there was one, so that proceed() measures only the round
    // itself.
    double _roundStart = 0;
};

Parts withoutNull(const std::vector<Action*>& actions) {
    Parts parts;
    for (Action* action : actions) {
        if (action) parts.emplace_back(action);
    }
    return parts;
}

}  // namespace

namespace action {

// With nothing to play the result is a delay of 0 and not null, so it can be started or nested
// like any other.
Action* sequence(const std::vector<Action*>& actions) {
    Parts parts = withoutNull(actions);
    return parts.empty() ? delay(0) : Sequence::create(std::move(parts));
}

Action* together(const std::vector<Action*>& actions) {
    Parts parts = withoutNull(actions);
    return parts.empty() ? delay(0) : Together::create(std::move(parts));
}

Action* repeat(Action* action, int times) {
    return action && times > 0 ? Repeat::create(action, times) : delay(0);
}

Action* repeatForever(Action* action) {
    return action ? Repeat::create(action, ENDLESS) : delay(0);
}

}  // namespace action

}  // namespace engine

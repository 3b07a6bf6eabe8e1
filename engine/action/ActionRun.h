#pragma once

#include <vector>

#include "engine/action/Action.h"

namespace engine {

class CompositeAction;

// One action at work on a node, with a time of its own that starts at 0.
//
// A composite action is unfolded into the parts that run now, each with the moments of its beginning and its end. So
// the ends that fall into a frame can be taken one by one, in their order and across all runs, and what follows in a
// sequence begins exactly where its predecessor ended.
class ActionRun : public Ref {
public:
    // What begins in the middle of a frame is a little ahead at the frame's end.
    ActionRun(Action* action, Node* target, double time = 0);

    Action* getAction() const { return _action; }
    Node* getTarget() const { return _target; }
    double getTime() const { return _time; }
    bool isOver() const { return _over; }
    bool isPaused() const { return _paused; }
    void setPaused(bool paused) { _paused = paused; }

    void start();
    // Whether some part ends up to that time, give or take a rounding error.
    bool endsPartBy(double time) const { return !_over && getNextEnd() <= time + TOLERANCE; }
    double getNextEnd() const;
    // Ends the part whose turn is next and begins what follows it.
    void passNextEnd();
    // Shows the parts as they are at a time; none may end before it.
    void moveTo(double time);
    // Ends the run at once, also from inside a call of one of its parts.
    void cancel();
    // Ends the run without a word to its parts, when the target is being destroyed.
    void abandon();

    // Begins a composite's part at its place among those that run.
    void begin(Action* part, CompositeAction* parent, size_t place, double time);

private:
    static constexpr double TOLERANCE = 1e-5;

    struct Part {
        Action* action;
        CompositeAction* parent;
        double start;
        double end;
    };

    RefPtr<Action> _action;
    Node* _target;
    // The running parts, in the order in which they were written down, which decides between those that end together.
    std::vector<Part> _parts;
    double _time = 0;
    bool _started = false;
    bool _paused = false;
    bool _over = false;
};

// An action that is made of others.
class CompositeAction : public Action {
public:
    // Driven from outside, by an ease for example, a composite plays its parts in a run of its own.
    void startWithTarget(Node* target) override;
    void update(float progress) override;
    void stop() override;

    // Begins the parts that come first.
    virtual void begin(ActionRun& run, size_t place, double time) = 0;
    // Begins what follows the part that has just left `place`. False when the whole action is over.
    virtual bool proceed(ActionRun& run, size_t place, double time) = 0;

protected:
    using Action::Action;

private:
    friend class ActionRun;

    CompositeAction* _parent = nullptr;
    RefPtr<ActionRun> _run;
};

}  // namespace engine

/*
 * Plays the nodes' actions, frame by frame. Each action added gets a run, which `runs` owns in
 * order of adding and `byTarget` lists again by node as a bare pointer. An update starts new runs,
 * passes the ends that fall into the frame through a heap, earliest first, then moves what is left
 * to the frame's end. Ended runs leave `byTarget` at once but `runs` only at the end of an update,
 * so indices and bare pointers hold while calls add or remove actions.
 */
#include "engine/action/ActionManager.h"

#include <algorithm>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/action/ActionRun.h"
#include "engine/scene/Node.h"

namespace engine {
namespace {

// The next end of a run within the frame that is being played.
struct Due {
    double delay;  // since the start of the frame
    size_t index;

    // For a heap whose top is the earliest; equal ones in order of starting.
    bool operator<(const Due& other) const { return delay != other.delay ? delay > other.delay : index > other.index; }
};

}  // namespace

struct ActionManager::State {
    std::vector<RefPtr<ActionRun>> runs;  // in order of starting
    std::unordered_map<const Node*, std::vector<ActionRun*>> byTarget;
    std::vector<Due> due;
    // Read by `add`, so that an action started from a call at 10 ms of a 16 ms frame is 6 ms
    // ahead.
    double restOfFrame = 0;  // while ends are passed
    bool hasEnded = false;

    const std::vector<ActionRun*>& runsOf(const Node* target) const {
        static const std::vector<ActionRun*> NONE;
        const auto entry = byTarget.find(target);
        return entry == byTarget.end() ? NONE : entry->second;
    }

    void drop(ActionRun* run) {
        hasEnded = true;
        const auto entry = byTarget.find(run->getTarget());
        if (entry == byTarget.end()) return;
        std::erase(entry->second, run);
        if (entry->second.empty()) byTarget.erase(entry);
    }

    // Takes the whole list out first, so that a stop which adds or removes actions of this node
    // can't disturb the caller's loop.
    std::vector<ActionRun*> takeRunsOf(const Node* target) {
        auto entry = byTarget.extract(target);
        if (!entry) return {};
        hasEnded = true;
        return std::move(entry.mapped());
    }

    void cancel(ActionRun* run) {
        drop(run);
        run->cancel();
    }

    void noteNextEnd(size_t index, float dt) {
        const ActionRun& run = *runs[index];
        if (!run.endsPartBy(run.getTime() + dt)) return;
        // Each run has its own clock, so ends are compared by delay: a run at 1.00 with an end at
        // 1.01 is due after 0.01.
        due.push_back({run.getNextEnd() - run.getTime(), index});
        std::push_heap(due.begin(), due.end());
    }

    void passEnds(float dt) {
        while (!due.empty()) {
            std::pop_heap(due.begin(), due.end());
            const auto [delay, index] = due.back();
            due.pop_back();
            // Held here, as the call may start actions and so move `runs` in memory.
            const RefPtr<ActionRun> run = runs[index];
            // An earlier call in this frame may have cancelled or paused it.
            if (run->isOver() || run->isPaused()) continue;
            // The tolerance in endsPartBy lets an end lie a hair beyond the frame, hence the floor
            // of 0.
            restOfFrame = std::max(dt - delay, 0.0);
            run->passNextEnd();
            if (run->isOver()) {
                drop(run);
            } else {
                // The run's time still stands at the frame's start, so one run can pass several
                // ends in a frame with delays that stay comparable.
                noteNextEnd(index, dt);
            }
        }
        restOfFrame = 0;
    }
};

ActionManager::ActionManager() : _state(std::make_unique<State>()) {}
ActionManager::~ActionManager() = default;

void ActionManager::add(Action* action, Node* target, bool paused) {
    const RefPtr<ActionRun> run = new ActionRun(action, target, paused ? 0 : _state->restOfFrame);
    run->release();
    run->setPaused(paused);
    _state->runs.push_back(run);
    _state->byTarget[target].push_back(run);
}

void ActionManager::remove(Action* action) {
    const auto& runs = _state->runsOf(action->getTarget());
    const auto match =
        std::find_if(runs.begin(), runs.end(), [=](ActionRun* run) { return run->getAction() == action; });
    if (match != runs.end()) _state->cancel(*match);
}

void ActionManager::removeByTag(int tag, Node* target) {
    // If several share the tag, only the one added first goes.
    if (Action* action = find(tag, target)) remove(action);
}

void ActionManager::removeAll(Node* target) {
    for (ActionRun* run : _state->takeRunsOf(target)) run->cancel();
}

void ActionManager::forget(Node* target) {
    for (ActionRun* run : _state->takeRunsOf(target)) run->abandon();
}

Action* ActionManager::find(int tag, const Node* target) const {
    for (const ActionRun* run : _state->runsOf(target)) {
        if (run->getAction()->getTag() == tag) return run->getAction();
    }
    return nullptr;
}

int ActionManager::getCount(const Node* target) const {
    return static_cast<int>(_state->runsOf(target).size());
}

void ActionManager::pause(Node* target) {
    for (ActionRun* run : _state->runsOf(target)) run->setPaused(true);
}

void ActionManager::resume(Node* target) {
    for (ActionRun* run : _state->runsOf(target)) run->setPaused(false);
}

void ActionManager::start() {
    // By index, as a start may add runs; these are reached in the same pass.
    for (size_t i = 0; i < _state->runs.size(); ++i) {
        const RefPtr<ActionRun> run = _state->runs[i];
        if (!run->isPaused()) run->start();
    }
}

void ActionManager::update(float dt) {
    start();
    auto& runs = _state->runs;
    // What a call starts has the rest of the frame, too, but nothing of it ends before the next one.
    const size_t count = runs.size();
    for (size_t i = 0; i < count; ++i) {
        if (!runs[i]->isOver() && !runs[i]->isPaused()) _state->noteNextEnd(i, dt);
    }
    _state->passEnds(dt);
    // Comes after the ends are passed, since moveTo needs parts that end no earlier than the new
    // time.
    for (size_t i = 0; i < count; ++i) {
        const RefPtr<ActionRun> run = runs[i];
        if (!run->isOver() && !run->isPaused()) run->moveTo(run->getTime() + dt);
    }
    if (std::exchange(_state->hasEnded, false)) {
        std::erase_if(runs, [](const auto& run) { return run->isOver(); });
    }
}

}  // namespace engine

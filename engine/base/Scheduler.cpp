/*
 * Calls timers from `update`: first those of `scheduleUpdate`, by priority, then the timed ones
 * that are due, the longest overdue first. `byOwner` finds a timer by owner and key and is changed
 * at once; `everyFrame` and `timed` give the order of calls and stay unchanged while callbacks
 * run. A timer made meanwhile waits in `added`, and one that ends just loses its owner; `tidy`
 * brings the lists up to date afterwards. Owners are not retained, so a dying one must reach
 * `forget`.
 */
#include "engine/base/Scheduler.h"

#include <algorithm>
#include <cmath>
#include <string>
#include <unordered_map>
#include <utility>
#include <vector>

namespace engine {
namespace {

// Frames rarely add up to an interval exactly.
constexpr double TOLERANCE = 1e-5;

// The key of the timer that `scheduleUpdate` makes; no caller can name it.
constexpr std::string_view UPDATE_KEY{"\0update", 7};

struct Timer : Ref {
    Ref* owner = nullptr;  // null once the timer has ended
    std::string key;
    int priority = 0;
    bool paused = false;
    double interval = 0;
    double wait = 0;       // from the last call, or the start, to the next one
    double elapsed = 0;    // towards `wait`
    double sinceCall = 0;  // what the callback is told
    int callsLeft = FOREVER;
    Scheduler::Callback callback;

    bool isActive() const { return owner && !paused; }
};

using Timers = std::vector<RefPtr<Timer>>;

struct Due {
    double lateness;
    size_t order;
    Timer* timer;

    // The longer overdue, the earlier; equal ones in order of scheduling.
    bool operator<(const Due& other) const {
        // `order` settles ties because `std::sort` does not keep equal entries in place.
        return lateness != other.lateness ? lateness > other.lateness : order < other.order;
    }
};

Timer* findTimer(const Timers& timers, std::string_view key) {
    const auto match =
        std::find_if(timers.begin(), timers.end(), [key](const auto& timer) { return timer->key == key; });
    return match == timers.end() ? nullptr : match->get();
}

}  // namespace

struct Scheduler::State {
    std::unordered_map<const Ref*, Timers> byOwner;
    Timers everyFrame;  // by priority
    Timers timed;       // in order of scheduling
    Timers added;       // since the update began
    std::vector<Due> due;
    bool updating = false;
    bool hasEnded = false;

    void add(Timer* timer) {
        // At once, so that the timer can be found or removed before it is enlisted.
        byOwner[timer->owner].emplace_back(timer);
        if (updating) {
            added.emplace_back(timer);
        } else {
            enlist(timer);
        }
    }

    void enlist(Timer* timer) {
        if (timer->key != UPDATE_KEY) {
            timed.emplace_back(timer);
            return;
        }
        // Lower priorities are called first. A new 0 among 0, 0, 5 goes to the third place, after
        // its equals.
        const auto place = std::upper_bound(everyFrame.begin(), everyFrame.end(), timer->priority,
                                            [](int priority, const auto& other) { return priority < other->priority; });
        everyFrame.emplace(place, timer);
    }

    void end(Timer* timer) {
        // Just a mark: erasing from the lists here would upset a loop over them that is under way.
        timer->owner = nullptr;
        hasEnded = true;
    }

    void remove(const Ref* owner, std::string_view key) {
        const auto entry = byOwner.find(owner);
        if (entry == byOwner.end()) return;
        Timer* timer = findTimer(entry->second, key);
        if (!timer) return;
        end(timer);
        // Another list still holds the timer, so it and its key outlive this, which `callDue`
        // relies on.
        std::erase(entry->second, timer);
        if (entry->second.empty()) byOwner.erase(entry);
    }

    void removeAll(const Ref* owner) {
        const auto entry = byOwner.find(owner);
        if (entry == byOwner.end()) return;
        for (const auto& timer : entry->second) end(timer);
        byOwner.erase(entry);
    }

    void setPaused(const Ref* owner, bool paused) {
        const auto entry = byOwner.find(owner);
        if (entry == byOwner.end()) return;
        for (const auto& timer : entry->second) timer->paused = paused;
    }

    void callEveryFrame(float dt) {
        for (const auto& timer : everyFrame) {
            if (timer->isActive()) call(timer, dt);
        }
    }

    void callTimed(float dt) {
        due.clear();
        for (const auto& timer : timed) {
            if (!timer->isActive()) continue;
            timer->elapsed += dt;
            timer->sinceCall += dt;
            const double lateness = timer->elapsed - timer->wait;
            if (lateness >= -TOLERANCE) due.push_back({lateness, due.size(), timer});
        }
        std::sort(due.begin(), due.end());
        for (const Due& next : due) {
            // Asked again, because an earlier callback may have ended or paused this timer.
            if (next.timer->isActive()) callDue(next.timer);
        }
    }

    void callDue(Timer* timer) {
        // What goes beyond the moment counts towards the next call, but a missed call is not made up for.
        timer->elapsed = timer->interval > 0 ? std::fmod(timer->elapsed - timer->wait, timer->interval) : 0;
        // With an interval of 1 s and 2.5 s elapsed, one call is made and 0.5 s is carried over,
        // so the next is due after another 0.5 s. An initial delay counts once; from here on the
        // interval does.
        timer->wait = timer->interval;
        // The callback is told the whole time since its last call, here 2.5 s, not the interval.
        const auto dt = static_cast<float>(std::exchange(timer->sinceCall, 0));
        // Before the last call, so that it may schedule the same key anew.
        const RefPtr<Ref> owner = timer->owner;
        if (timer->callsLeft != FOREVER && --timer->callsLeft == 0) remove(timer->owner, timer->key);
        timer->callback(dt);
    }

    static void call(Timer* timer, float dt) {
        // The callback may give up the last reference to the owner; this one keeps it until the
        // call is over.
        const RefPtr<Ref> owner = timer->owner;
        timer->callback(dt);
    }

    void tidy() {
        // Enlisted before the sweep, because a timer may have been added and ended in the same
        // update.
        for (const auto& timer : added) enlist(timer);
        added.clear();
        if (!std::exchange(hasEnded, false)) return;
        const auto isOver = [](const auto& timer) { return timer->owner == nullptr; };
        std::erase_if(everyFrame, isOver);
        std::erase_if(timed, isOver);
    }
};

Scheduler::Scheduler() : _state(std::make_unique<State>()) {}
Scheduler::~Scheduler() = default;

void Scheduler::schedule(Ref* owner, std::string_view key, const TimerOptions& options, Callback callback) {
    if (const auto entry = _state->byOwner.find(owner); entry != _state->byOwner.end()) {
        if (Timer* timer = findTimer(entry->second, key)) {
            // A known key gets the new interval alone; callback, repeat count and elapsed time
            // stay. A wait unlike the interval is an initial delay and runs out first.
            if (timer->wait == timer->interval) timer->wait = options.interval;
            timer->interval = options.interval;
            return;
        }
    }
    const RefPtr<Timer> timer = new Timer();
    // A new object starts with one reference and `RefPtr` added another; giving the first back
    // leaves the timer to the lists.
    timer->release();
    timer->owner = owner;
    timer->key = key;
    timer->interval = options.interval;
    timer->wait = options.delay >= 0 ? options.delay : options.interval;
    // The first call is not a repeat: a repeat of 2 makes 3 calls.
    timer->callsLeft = options.repeat == FOREVER ? FOREVER : options.repeat + 1;
    timer->callback = std::move(callback);
    // Makes the owner's destructor call `forget`; without it the timer would keep a dangling
    // owner.
    owner->_hasTimers = true;
    _state->add(timer);
}

void Scheduler::unschedule(Ref* owner, std::string_view key) {
    _state->remove(owner, key);
}

bool Scheduler::isScheduled(const Ref* owner, std::string_view key) const {
    const auto entry = _state->byOwner.find(owner);
    return entry != _state->byOwner.end() && findTimer(entry->second, key);
}

void Scheduler::scheduleUpdate(Ref* owner, int priority, Callback callback) {
    // Unlike `schedule`, this replaces the timer, so a new priority and callback take effect.
    unscheduleUpdate(owner);
    const RefPtr<Timer> timer = new Timer();
    timer->release();
    timer->owner = owner;
    timer->key = UPDATE_KEY;
    timer->priority = priority;
    timer->callback = std::move(callback);
    owner->_hasTimers = true;
    _state->add(timer);
}

void Scheduler::unscheduleUpdate(Ref* owner) {
    _state->remove(owner, UPDATE_KEY);
}

void Scheduler::unscheduleAll(Ref* owner) {
    if (!std::exchange(owner->_hasTimers, false)) return;
    _state->removeAll(owner);
}

void Scheduler::pause(Ref* owner) {
    if (owner->_hasTimers) _state->setPaused(owner, true);
}

void Scheduler::resume(Ref* owner) {
    if (owner->_hasTimers) _state->setPaused(owner, false);
}

void Scheduler::update(float dt) {
    // A callback that gets here again is ignored; a nested `tidy` would erase from lists that are
    // being walked.
    if (_state->updating) return;
    _state->updating = true;
    _state->callEveryFrame(dt);
    _state->callTimed(dt);
    _state->updating = false;
    _state->tidy();
}

void Scheduler::forget(Ref* owner) {
    // The owner is being destroyed, so its address serves merely as a key.
    _state->removeAll(owner);
}

}  // namespace engine

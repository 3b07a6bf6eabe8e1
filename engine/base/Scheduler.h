#pragma once

#include <functional>
#include <memory>
#include <string_view>

#include "engine/base/Ref.h"

namespace engine {

inline constexpr int FOREVER = -1;

struct TimerOptions {
    float interval = 0;    // seconds; 0 calls every frame
    int repeat = FOREVER;  // further calls after the first one
    float delay = -1;      // until the first call; negative: one interval
};

// Calls functions at their time. A timer belongs to a counted object and ends with it; it does not keep it alive.
// A timer may unschedule or reschedule itself, or destroy its owner, from inside its call.
class Scheduler {
public:
    using Callback = std::function<void(float dt)>;

    Scheduler();
    ~Scheduler();

    // Scheduling a key that is already there only changes its interval.
    void schedule(Ref* owner, std::string_view key, const TimerOptions& options, Callback callback);
    void unschedule(Ref* owner, std::string_view key);
    bool isScheduled(const Ref* owner, std::string_view key) const;

    // Calls a function every frame, lower priorities first.
    void scheduleUpdate(Ref* owner, int priority, Callback callback);
    void unscheduleUpdate(Ref* owner);

    void unscheduleAll(Ref* owner);
    void pause(Ref* owner);
    void resume(Ref* owner);

    void update(float dt);

private:
    friend class Ref;
    void forget(Ref* owner);

    struct State;
    std::unique_ptr<State> _state;
};

}  // namespace engine

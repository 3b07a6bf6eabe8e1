/*
 * Tests when and in which order timers, updates and posted calls run, on a clock that moves only
 * by run() and step(). The helper schedule() sets timers that write their name into a shared list,
 * and callsWithin() empties that list, lets time pass and counts the new entries. Timers belong to
 * an owner and a name, so a test that uses a name again first unschedules it.
 */
#include <gmock/gmock.h>

#include <string>
#include <vector>

#include "support/EngineTest.h"

namespace engine {
namespace {

using ::testing::ElementsAre;

// Reports its own end through the flag, which must outlive it; null means that nobody asks.
struct Owner : Ref {
    explicit Owner(bool* gone_ = nullptr) : gone(gone_) {}
    ~Owner() override {
        if (gone) *gone = true;
    }
    bool* gone;
};

class SchedulerTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        owner = new Owner();
        // A new object starts with one reference and the RefPtr holds another. Giving up the first
        // leaves the fixture as the only holder.
        owner->release();
    }

    void schedule(const std::string& name, TimerOptions options) {
        timers().schedule(owner, name, options, [this, name](float) { calls.push_back(name); });
    }

    int callsWithin(float seconds) {
        calls.clear();
        run(seconds);
        return static_cast<int>(calls.size());
    }

    static Scheduler& timers() { return director()->getScheduler(); }

    RefPtr<Owner> owner = nullptr;
    std::vector<std::string> calls;
};

TEST_F(SchedulerTest, CallsAtIntervals) {
    struct Case {
        TimerOptions options;
        int callsInTwoSeconds;
    };
    // A second has 60 frames. The repeat count leaves out the first call, so 1 means two calls.
    // Without a delay the first call comes after one interval; with a delay of 0 it comes at once,
    // so an interval of 1 gives calls at 0, 1 and 2 seconds.
    const Case cases[] = {
        {{.interval = 0}, 120},
        {{.interval = 0.001f}, 120},  // one call a frame at most
        {{.interval = 0.1f}, 20},
        {{.interval = 1}, 2},
        {{.interval = 2.1f}, 0},
        {{.interval = 0.5f, .repeat = 1}, 2},
        {{.interval = 0.5f, .repeat = 0}, 1},
        {{.interval = 0.5f, .delay = 1.75f}, 1},
        {{.interval = 1, .delay = 0}, 3},
        {{.interval = 0, .repeat = 0}, 1},
    };
    for (const Case& c : cases) {
        schedule("tick", c.options);
        EXPECT_EQ(callsWithin(2), c.callsInTwoSeconds) << c.options.interval << ' ' << c.options.delay;
        // Without this the next case would only change the interval of the running timer.
        timers().unscheduleAll(owner);
    }
}

TEST_F(SchedulerTest, KeepsItsPaceOverALongTime) {
    schedule("tick", {.interval = 0.7f});
    // 1000 * 0.7 = 700: even a tiny rounding error added at each call would lose or gain one by
    // the end.
    EXPECT_EQ(callsWithin(700), 1000);
}

TEST_F(SchedulerTest, SchedulingAgainOnlyChangesTheInterval) {
    schedule("tick", {.interval = 1});
    run(0.5f);
    timers().schedule(owner, "tick", {.interval = 0.75f}, [](float) { FAIL() << "the first callback stays"; });
    // The half second already waited counts on: 0.5 + 0.25 reaches the new interval.
    EXPECT_EQ(callsWithin(0.25f), 1);
    EXPECT_EQ(callsWithin(1.5f), 2);
}

TEST_F(SchedulerTest, CallsInOrderOfPriorityThenOfDueTime) {
    const RefPtr<Owner> others[] = {new Owner(), new Owner()};
    schedule("late", {.interval = 0.9f, .repeat = 0});
    schedule("early", {.interval = 0.3f, .repeat = 0});
    schedule("late too", {.interval = 0.9f, .repeat = 0});
    timers().scheduleUpdate(others[0], 5, [this](float) { calls.emplace_back("priority 5"); });
    timers().scheduleUpdate(others[1], -1, [this](float) { calls.emplace_back("priority -1"); });
    // One long frame makes everything due at once. Updates go by priority, timers by due time, and
    // the two due at 0.9 in the order they were scheduled.
    step(1);
    EXPECT_THAT(calls, ElementsAre("priority -1", "priority 5", "early", "late", "late too"));
    for (const auto& other : others) other->release();
}

TEST_F(SchedulerTest, TimersMayChangeTimersFromInside) {
    // A one-shot that schedules itself again goes on.
    std::function<void(float)> again = [&](float) {
        calls.emplace_back("again");
        // A one-shot is already forgotten while its last call runs, so the same name can be
        // scheduled as new.
        EXPECT_FALSE(timers().isScheduled(owner, "again"));
        timers().schedule(owner, "again", {.interval = 0.1f, .repeat = 0}, again);
    };
    timers().schedule(owner, "again", {.interval = 0.1f, .repeat = 0}, again);
    EXPECT_EQ(callsWithin(1), 10);
    timers().unscheduleAll(owner);

    // The first of two that fall due ends the second.
    timers().schedule(owner, "first", {}, [this](float) { timers().unscheduleAll(owner); });
    schedule("second", {});
    EXPECT_EQ(callsWithin(0.1f), 0);
    EXPECT_FALSE(timers().isScheduled(owner, "first"));
}

TEST_F(SchedulerTest, AnOwnerMayEndInsideItsCallAndTakesItsTimersAlong) {
    bool gone = false;
    Ref* shortLived = new Owner(&gone);
    int count = 0;
    timers().schedule(shortLived, "end", {}, [&, shortLived](float) {
        // Gives up the test's only reference. The scheduler has to hold the owner until the call
        // returns, then drop its other timer uncalled, which leaves the count at 1.
        shortLived->release();
        EXPECT_FALSE(gone) << "it lives until its call returns";
        ++count;
    });
    timers().schedule(shortLived, "other", {}, [&](float) { ++count; });
    run(0.1f);
    EXPECT_TRUE(gone);
    EXPECT_EQ(count, 1);
}

TEST_F(SchedulerTest, WaitsWhilePaused) {
    schedule("tick", {.interval = 0.1f});
    timers().pause(owner);
    EXPECT_EQ(callsWithin(1), 0);
    timers().resume(owner);
    // Ten calls, not twenty: the paused second is not made up for.
    EXPECT_EQ(callsWithin(1), 10);
}

TEST_F(SchedulerTest, PostedCallsRunAfterTimersAndTheirOwnPostsNextFrame) {
    schedule("timer", {});
    // A call posted from within a posted call waits a frame; otherwise one that posts itself again
    // would never let the frame end.
    director()->post([this] {
        calls.emplace_back("posted");
        director()->post([this] { calls.emplace_back("posted later"); });
    });
    step();
    EXPECT_THAT(calls, ElementsAre("timer", "posted"));
    step();
    EXPECT_THAT(calls, ElementsAre("timer", "posted", "timer", "posted later"));
}

}  // namespace
}  // namespace engine

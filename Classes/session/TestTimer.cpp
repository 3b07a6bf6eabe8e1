/*
 * Runs a stopwatch as a scheduled callback on the screen's own node, so the schedule itself tells
 * whether it is running.
 */
#include "session/TestTimer.h"

#include <string>

#include "engine/scene/Node.h"
#include "toolkit/ShortMessages.h"

namespace game {
namespace {

constexpr const char* KEY = "testTimer";

}  // namespace

void TestTimer::toggle(Node* screen) {
    if (screen->isScheduled(KEY)) {
        end(screen);
        return;
    }
    // The sum lives in the callback, so each start counts from zero.
    screen->schedule(KEY, 1, [sum = 0.0f](float passed) mutable {
        sum += passed;
        showError(std::to_string(sum));
    });
}

void TestTimer::end(Node* screen) {
    screen->unschedule(KEY);
}

}  // namespace game

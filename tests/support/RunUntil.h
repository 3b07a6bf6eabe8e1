#pragma once

#include <chrono>
#include <thread>

#include "engine/base/Director.h"

namespace engine {

// Runs frames in real time until the condition holds; false when it takes too long. For tests with other threads.
template <class Condition>
bool runUntil(Condition condition, float seconds = 60) {
    using Clock = std::chrono::steady_clock;
    const auto end = Clock::now() + std::chrono::duration<float>(seconds);
    while (!condition()) {
        if (Clock::now() > end) return false;
        Director::getInstance()->step(1.0f / 60);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return true;
}

}  // namespace engine

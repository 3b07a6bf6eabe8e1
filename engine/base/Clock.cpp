/*
 * Supplies time and chance, both of which a test can fix. While `testTime` is negative the clock
 * follows the device; from zero up it stands still and moves by `advanceForTest`. The random
 * functions share one generator, seeded by the device until `seedRandom` is called.
 */
#include "engine/base/Clock.h"

#include <chrono>
#include <cmath>
#include <random>
#include <utility>

namespace engine {
namespace {

// Milliseconds; negative while the clock follows the device.
double testTime = -1;

std::mt19937& generator() {
    static std::mt19937 engine{std::random_device{}()};
    return engine;
}

}  // namespace

DateTime DateTime::from(const std::tm& calendar) {
    // `std::tm` counts years from 1900 and months from 0: 124 and 0 become 2024 and 1.
    return {.year = calendar.tm_year + 1900,
            .month = calendar.tm_mon + 1,
            .day = calendar.tm_mday,
            .hour = calendar.tm_hour,
            .minute = calendar.tm_min,
            .second = calendar.tm_sec,
            .weekday = calendar.tm_wday};
}

int64_t Clock::getMilliseconds() {
    if (testTime >= 0) return std::llround(testTime);
    using namespace std::chrono;
    return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
}

DateTime Clock::getDateTime() {
    const auto seconds = static_cast<std::time_t>(getMilliseconds() / 1000);
    std::tm local{};
    localtime_r(&seconds, &local);
    return DateTime::from(local);
}

void Clock::setForTest(int64_t milliseconds) {
    testTime = static_cast<double>(milliseconds);
}

void Clock::advanceForTest(double seconds) {
    // Kept in fractions: a step of 1/60 s adds 16.67 ms, and rounding each step would let the
    // clock drift.
    if (testTime >= 0) testTime += seconds * 1000;
}

int randomInt(int lowest, int highest) {
    // The distribution needs its bounds in order.
    if (lowest > highest) std::swap(lowest, highest);
    return std::uniform_int_distribution<int>(lowest, highest)(generator());
}

float randomFloat() {
    // 24 bits fit a float exactly; more could round up to 1.
    return static_cast<float>(generator()() >> 8) * 0x1p-24f;
}

void seedRandom(uint32_t seed) {
    generator().seed(seed);
}

}  // namespace engine

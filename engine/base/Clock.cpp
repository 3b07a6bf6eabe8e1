#include "engine/base/Clock.h"

#include <chrono>
#include <cmath>
#include <ctime>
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

int64_t Clock::getMilliseconds() {
    if (testTime >= 0) return std::llround(testTime);
    using namespace std::chrono;
    return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
}

DateTime Clock::getDateTime() {
    const auto seconds = static_cast<std::time_t>(getMilliseconds() / 1000);
    std::tm local{};
    localtime_r(&seconds, &local);
    return {.year = local.tm_year + 1900,
            .month = local.tm_mon + 1,
            .day = local.tm_mday,
            .hour = local.tm_hour,
            .minute = local.tm_min,
            .second = local.tm_sec,
            .weekday = local.tm_wday};
}

void Clock::setForTest(int64_t milliseconds) {
    testTime = static_cast<double>(milliseconds);
}

void Clock::advanceForTest(double seconds) {
    if (testTime >= 0) testTime += seconds * 1000;
}

int randomInt(int lowest, int highest) {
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

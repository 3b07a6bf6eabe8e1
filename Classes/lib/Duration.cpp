/*
 * Writes milliseconds as clock text, joining the parts that the smaller functions cut out by
 * remainder and division.
 */
#include "lib/Duration.h"

#include <algorithm>
#include <cstdio>

namespace game {
namespace {

constexpr int HOUR = 3'600'000;
constexpr int MINUTE = 60'000;
constexpr int SECOND = 1'000;

std::string twoDigits(int number) {
    char digits[16];
    // Negative numbers are written as "00".
    std::snprintf(digits, sizeof digits, "%02d", std::max(0, number));
    return digits;
}

}  // namespace

std::string writeDuration(int milliseconds) {
    const std::string rest = minutesOf(milliseconds) + ":" + secondsOf(milliseconds) + ":" + hundredthsOf(milliseconds);
    // Hours appear only from one hour on: 3,725,670 gives "01:02:05:67", and 125,670 gives
    // "02:05:67".
    return milliseconds >= HOUR ? twoDigits(milliseconds / HOUR) + ":" + rest : rest;
}

std::string minutesOf(int milliseconds) {
    return twoDigits(milliseconds % HOUR / MINUTE);
}
std::string secondsOf(int milliseconds) {
    return twoDigits(milliseconds % MINUTE / SECOND);
}
std::string hundredthsOf(int milliseconds) {
    return twoDigits(milliseconds % SECOND / 10);
}

}  // namespace game

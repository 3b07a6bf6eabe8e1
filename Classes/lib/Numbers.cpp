/*
 * Adds and multiplies with results held at the ends of the range, and groups digits.
 */
#include "lib/Numbers.h"

#include <algorithm>
#include <limits>

namespace game {
namespace {

int64_t getLimit(bool isNegative) {
    using Limits = std::numeric_limits<int64_t>;
    return isNegative ? Limits::min() : Limits::max();
}

}  // namespace

int addSafely(int a, int b) {
    using Limits = std::numeric_limits<int>;
    return static_cast<int>(std::clamp<int64_t>(int64_t{a} + b, Limits::min(), Limits::max()));
}

int64_t addSafely(int64_t a, int64_t b) {
    int64_t sum = 0;
    // Only numbers of the same sign can overflow, so the sign of a tells which end was passed.
    return __builtin_add_overflow(a, b, &sum) ? getLimit(a < 0) : sum;
}

int64_t multiplySafely(int64_t a, int64_t b) {
    int64_t product = 0;
    return __builtin_mul_overflow(a, b, &product) ? getLimit((a < 0) != (b < 0)) : product;
}

std::string withCommas(int64_t number) {
    std::string text = std::to_string(number);
    const int firstDigit = number < 0 ? 1 : 0;
    // 1234567 gets commas at 4, then 1. For -123 the loop ends at once, as 1 is the first digit.
    for (int at = static_cast<int>(text.size()) - 3; at > firstDigit; at -= 3) text.insert(text.begin() + at, ',');
    return text;
}

}  // namespace game

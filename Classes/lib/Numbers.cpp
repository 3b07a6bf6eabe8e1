#include "lib/Numbers.h"

#include <algorithm>
#include <limits>

namespace game {

int addSafely(int a, int b) {
    using Limits = std::numeric_limits<int>;
    return static_cast<int>(std::clamp<int64_t>(int64_t{a} + b, Limits::min(), Limits::max()));
}

std::string withCommas(int64_t number) {
    std::string text = std::to_string(number);
    const int firstDigit = number < 0 ? 1 : 0;
    for (int at = static_cast<int>(text.size()) - 3; at > firstDigit; at -= 3) text.insert(at, ",");
    return text;
}

}  // namespace game

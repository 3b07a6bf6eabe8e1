#pragma once

#include <cstdint>
#include <string>

namespace game {

// Adds what came from outside; the sum stays within the numbers that there are.
int addSafely(int a, int b);
// A number with thousands separators.
std::string withCommas(int64_t number);

}  // namespace game

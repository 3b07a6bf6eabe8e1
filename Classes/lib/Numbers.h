#pragma once

#include <cstdint>
#include <string>

namespace game {

// For numbers from outside: the result stays within those that there are.
int addSafely(int a, int b);
int64_t addSafely(int64_t a, int64_t b);
int64_t multiplySafely(int64_t a, int64_t b);
// A number with thousands separators.
std::string withCommas(int64_t number);

}  // namespace game

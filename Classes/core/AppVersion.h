#pragma once

#include <array>
#include <string_view>

namespace game {

// The first three numbers of a version, to be compared in this order.
std::array<int, 3> versionNumbers(std::string_view version);
bool isAppOlderThan(std::string_view version);

}  // namespace game

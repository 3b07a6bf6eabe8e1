#pragma once

#include <string>
#include <string_view>

namespace game {

// The colour "r:g:b" of a prism stone's letter; empty for any other.
std::string colorOfPrismStone(std::string_view letter);

}  // namespace game

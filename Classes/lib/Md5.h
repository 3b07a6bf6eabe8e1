#pragma once

#include <string>
#include <string_view>

namespace game {

// The MD5 of a text, in 32 lower-case hexadecimal digits. For check values that an old partner expects; it protects
// nothing.
std::string md5(std::string_view text);

}  // namespace game

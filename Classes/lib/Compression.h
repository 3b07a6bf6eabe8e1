#pragma once

#include <string>
#include <string_view>

namespace game {

// Compresses a text in zlib's format. Both throw a `std::runtime_error` when zlib fails.
std::string compress(std::string_view text, int level = -1);
std::string decompress(std::string_view text);

}  // namespace game

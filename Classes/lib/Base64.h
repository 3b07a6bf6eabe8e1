#pragma once

#include <string>
#include <string_view>

namespace game {

std::string encodeBase64(std::string_view bytes);
// Decodes a text up to the first character that is none of the alphabet.
std::string decodeBase64(std::string_view text);

}  // namespace game

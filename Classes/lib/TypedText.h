#pragma once

#include <string_view>

namespace game {

// Whether a player may type a text. An empty one passes, except as an e-mail address.
bool isName(std::string_view text);  // Korean, Latin letters, digits
bool isCode(std::string_view text);  // Latin letters, digits
bool isEnglish(std::string_view text);
bool isEmailAddress(std::string_view text);

}  // namespace game

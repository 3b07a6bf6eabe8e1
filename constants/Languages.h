#pragma once

#include <array>

namespace game {

// By language number, the setting "langNo"; they name the text tables.
inline constexpr std::array<const char*, 2> LANGUAGE_CODES{"kr", "en"};

constexpr const char* languageCode(int langNo) {
    const bool known = langNo >= 0 && langNo < static_cast<int>(LANGUAGE_CODES.size());
    return LANGUAGE_CODES[known ? langNo : 0];
}

}  // namespace game

#pragma once

#include <array>

namespace game {

// The setting "langNo".
enum LanguageNumber { LANGUAGE_OF_DEVICE = -1, LANGUAGE_KOREAN = 0, LANGUAGE_ENGLISH = 1 };

// The language codes by language number; they name the text tables.
inline constexpr std::array<const char*, 2> LANGUAGE_CODES{"kr", "en"};

constexpr const char* languageCode(int langNo) {
    const bool known = langNo >= 0 && langNo < static_cast<int>(LANGUAGE_CODES.size());
    return LANGUAGE_CODES[known ? langNo : 0];
}

}  // namespace game

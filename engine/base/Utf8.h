#pragma once

#include <string>
#include <string_view>

namespace engine {

inline constexpr char32_t REPLACEMENT_CHARACTER = 0xFFFD;

// Takes the first character off a text that is not empty. What is no character comes out as the replacement character.
char32_t takeCharacter(std::string_view& text);
// Appends a character. A surrogate or a number beyond Unicode is written as the replacement character.
void appendCharacter(std::string& text, char32_t character);

}  // namespace engine

#pragma once

#include <string>
#include <string_view>

namespace game {

// Appends words to a text. Korean particles depend on how the word before them ends, so the words may leave one open,
// as "을??를": behind "검" it becomes "을", behind "사과" it becomes "를".
void appendWithParticles(std::string& text, std::string_view words);

}  // namespace game

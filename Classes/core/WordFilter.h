#pragma once

#include <span>
#include <string>

namespace game {

// Puts a "*" in place of each word that players may not write.
std::string hideForbiddenWords(const std::string& text);
std::string hideForbiddenWords(std::string text, std::span<const std::string> words);

}  // namespace game

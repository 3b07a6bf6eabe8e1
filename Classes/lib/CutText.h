#pragma once

#include <string>
#include <string_view>

namespace game {

// Where texts can be cut. They are UTF-8; a Korean character takes three bytes.

// How many of `limit` bytes belong to whole characters.
int bytesOfWholeCharacters(std::string_view text, int limit);
// How many bytes fill a display width; negative when a line feed ends them.
int bytesWithinWidth(std::string_view text, int width);
// How many whole characters the first `limit` bytes hold.
int countCharacters(std::string_view text, int limit);
// Cuts a text to a display width and marks the cut with "...".
std::string shorten(const std::string& text, float width);

int countLineFeeds(std::string_view text);
// Counts pairs of line feeds that follow one another.
int countEmptyLines(std::string_view text);

}  // namespace game

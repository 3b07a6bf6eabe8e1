#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace game {

// The pieces of a divided text. Behind the last one there are only empty texts.
class TextPieces {
public:
    explicit TextPieces(std::vector<std::string> pieces) : _pieces(std::move(pieces)) {}

    const std::string& operator[](size_t index) const;
    size_t size() const { return _pieces.size(); }
    auto begin() const { return _pieces.begin(); }
    auto end() const { return _pieces.end(); }

private:
    std::vector<std::string> _pieces;
};

// Divides a text at any of the given characters. There are no empty pieces, and at most 256.
TextPieces split(std::string_view text, std::string_view delimiters);
// Replaces every occurrence. What has been inserted is not searched again.
std::string replaceAll(std::string_view text, std::string_view search, std::string_view replacement);

// These remove them wherever they stand.
void removeBlanks(std::string& text);
void removeLineBreaks(std::string& text);
std::string removeTabsAndLineFeeds(std::string text);
std::string removeWhiteSpace(std::string text);

}  // namespace game

/*
 * Divides texts, replaces parts of them and strips signs, byte by byte. The stripped signs are
 * ASCII, which does not occur inside a longer UTF-8 character, so Korean text stays whole.
 */
#include "lib/Strings.h"

#include <algorithm>

namespace game {
namespace {

constexpr size_t MAX_PIECES = 256;

}  // namespace

const std::string& TextPieces::operator[](size_t index) const {
    // Static, because the caller gets a reference that must outlive this call.
    static const std::string none;
    return index < _pieces.size() ? _pieces[index] : none;
}

TextPieces split(std::string_view text, std::string_view delimiters) {
    std::vector<std::string> pieces;
    while (pieces.size() < MAX_PIECES) {
        // With only delimiters left the search gives npos, which min() turns into the whole
        // length, so the text empties and the loop ends.
        text.remove_prefix(std::min(text.find_first_not_of(delimiters), text.size()));
        if (text.empty()) break;
        const std::string_view piece = text.substr(0, text.find_first_of(delimiters));
        pieces.emplace_back(piece);
        text.remove_prefix(piece.size());
    }
    return TextPieces(std::move(pieces));
}

std::string replaceAll(std::string_view text, std::string_view search, std::string_view replacement) {
    std::string result(text);
    // An empty search text matches everywhere, so the loop below might not end.
    if (search.empty()) return result;
    for (size_t at = 0; (at = result.find(search, at)) != std::string::npos; at += replacement.size())
        result.replace(at, search.size(), replacement);
    return result;
}

void removeBlanks(std::string& text) {
    std::erase(text, ' ');
}

void removeLineBreaks(std::string& text) {
    std::erase_if(text, [](char byte) { return byte == '\n' || byte == '\r'; });
}

std::string removeTabsAndLineFeeds(std::string text) {
    std::erase_if(text, [](char byte) { return byte == '\t' || byte == '\n'; });
    return text;
}

std::string removeWhiteSpace(std::string text) {
    text = removeTabsAndLineFeeds(std::move(text));
    removeBlanks(text);
    return text;
}

}  // namespace game

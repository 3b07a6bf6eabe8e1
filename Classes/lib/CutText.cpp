/*
 * Measures how much of a text fits into a number of bytes or a display width. The public functions
 * differ in the condition they give to `cut`, which walks the bytes and counts whole characters
 * only.
 */
#include "lib/CutText.h"

#include <algorithm>

namespace game {
namespace {

constexpr int ASCII_WIDTH = 6;
constexpr int KOREAN_WIDTH = 10;
constexpr int KOREAN_BYTES = 3;

// Where a cut has come to.
struct Cut {
    int bytes = 0;
    int characters = 0;
    int width = 0;
};

// Goes on from one whole character to the next while there is room. `at` is the byte that comes next.
template <class HasRoom>
Cut cut(std::string_view text, HasRoom hasRoom) {
    Cut cut;
    int highBytes = 0;
    for (int at = 0; at < static_cast<int>(text.size()) && hasRoom(cut, at); ++at) {
        const bool isAscii = static_cast<unsigned char>(text[at]) < 0x80;
        highBytes = isAscii ? 0 : highBytes + 1;
        // A character counts at its third byte, so a limit of 4 bytes on two Korean characters
        // gives 3.
        if (!isAscii && highBytes < KOREAN_BYTES) continue;
        highBytes = 0;
        cut.bytes += isAscii ? 1 : KOREAN_BYTES;
        cut.width += isAscii ? ASCII_WIDTH : KOREAN_WIDTH;
        ++cut.characters;
    }
    return cut;
}

}  // namespace

int bytesOfWholeCharacters(std::string_view text, int limit) {
    return cut(text, [limit](const Cut&, int at) { return at < limit; }).bytes;
}

int bytesWithinWidth(std::string_view text, int width) {
    bool isLineEnded = false;
    // Asked before each byte with the width reached so far, so the last character may go beyond
    // it: "abc" in a width of 10 gives 2 bytes, 12 wide.
    const auto hasRoom = [&](const Cut& cut, int at) {
        if (cut.width >= width) return false;
        isLineEnded = text[at] == '\n';
        return !isLineEnded;
    };
    const int bytes = cut(text, hasRoom).bytes;
    return isLineEnded ? -bytes : bytes;
}

int countCharacters(std::string_view text, int limit) {
    return cut(text, [limit](const Cut&, int at) { return at < limit; }).characters;
}

std::string shorten(const std::string& text, float width) {
    if (text.empty() || width <= 0) return text;
    const int fitting = bytesWithinWidth(text, static_cast<int>(width));
    // Negative means that a line feed came before the width was filled; the text then stays whole.
    if (fitting < 0 || fitting >= static_cast<int>(text.size())) return text;
    return text.substr(0, fitting) + "...";
}

int countLineFeeds(std::string_view text) {
    return static_cast<int>(std::ranges::count(text, '\n'));
}

int countEmptyLines(std::string_view text) {
    int pairs = 0;
    // Steps over both feeds, so three in a row count once and four count twice.
    for (size_t at = 0; (at = text.find("\n\n", at)) != std::string_view::npos; at += 2) ++pairs;
    return pairs;
}

}  // namespace game

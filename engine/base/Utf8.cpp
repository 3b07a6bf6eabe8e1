/*
 * Converts between UTF-8 bytes and character numbers, one character at a time. Reading consumes at
 * least one byte per call, even for malformed input, so a loop that runs until the text is empty
 * comes to an end.
 */
#include "engine/base/Utf8.h"

#include <bit>
#include <cstdint>

namespace engine {
namespace {

// Surrogates, 0xD800 to 0xDFFF, are halves of UTF-16 pairs and no characters themselves.
constexpr bool isCharacter(char32_t number) {
    return number < 0xD800 || (number > 0xDFFF && number <= 0x10FFFF);
}

}  // namespace

char32_t takeCharacter(std::string_view& text) {
    const auto first = static_cast<uint8_t>(text.front());
    text.remove_prefix(1);
    if (first < 0x80) return first;

    // The first byte's leading ones tell how many bytes there are.
    const int length = std::countl_one(first);
    // A length of 1 is a continuation byte without a start.
    if (length < 2 || length > 4) return REPLACEMENT_CHARACTER;
    char32_t character = first & (0x7F >> length);
    int read = 1;
    // Stops in front of a byte that does not continue the character, leaving it for the next call.
    // E2 82 AC gives 2, then 0x82, then 0x20AC.
    for (; read < length && !text.empty() && (text.front() & 0xC0) == 0x80; ++read) {
        character = character << 6 | (text.front() & 0x3F);
        text.remove_prefix(1);
    }
    // Smallest number per length; a longer form than needed, such as C0 80 for 0, is refused.
    constexpr char32_t LOWEST[] = {0, 0, 0x80, 0x800, 0x10000};
    return read == length && character >= LOWEST[length] && isCharacter(character) ? character : REPLACEMENT_CHARACTER;
}

void appendCharacter(std::string& text, char32_t character) {
    if (!isCharacter(character)) character = REPLACEMENT_CHARACTER;
    if (character < 0x80) {
        text += static_cast<char>(character);
        return;
    }
    const int length = character < 0x800 ? 2 : character < 0x10000 ? 3 : 4;
    // The shift puts as many ones on top as there are bytes: 0xF00 >> 2 is 0x3C0, and the cast
    // keeps 0xC0.
    text += static_cast<char>((0xF00 >> length) | (character >> (6 * (length - 1))));
    for (int i = length - 2; i >= 0; --i) text += static_cast<char>(0x80 | ((character >> (6 * i)) & 0x3F));
}

}  // namespace engine

/*
 * Splits measured characters into lines in one pass, going back to the last place that allows a
 * break when a line gets too long. Two lengths run along: the one with blanks at the end decides
 * whether the next character fits, the one without becomes the line's width. Even an empty text
 * gives one line.
 */
#include "engine/text/TextLines.h"

#include <string_view>

namespace engine {
namespace {

bool isBlank(char32_t code) {
    return code == U' ' || code == U'\t' || code == U'\u3000';
}

// Kana and Chinese characters; Korean is written with spaces and breaks there.
bool breaksAnywhere(char32_t code) {
    return (code >= 0x3040 && code <= 0x30FF) || (code >= 0x3400 && code <= 0x9FFF) ||
           (code >= 0xF900 && code <= 0xFAFF) || (code >= 0x20000 && code <= 0x3FFFF);
}

bool mayStartLine(char32_t code) {
    constexpr std::u32string_view CLOSING = U"、。，．！？）」』】〉》!?,.:;)]}%ーぁぃぅぇぉっゃゅょァィゥェォッャュョ";
    return CLOSING.find(code) == std::u32string_view::npos;
}

bool mayBreakBetween(char32_t before, char32_t after) {
    if (isBlank(after)) return false;
    return isBlank(before) || ((breaksAnywhere(before) || breaksAnywhere(after)) && mayStartLine(after));
}

}  // namespace

void breakIntoLines(std::span<const MeasuredCharacter> text, float width, std::vector<TextLine>& lines) {
    // Sums of the same widths may differ by so much.
    constexpr float ROUNDING = 0.01f;
    constexpr size_t NONE = -1;

    lines.clear();
    size_t start = 0;
    float length = 0;       // of the line so far, with the blanks at its end
    float wordsLength = 0;  // without them
    size_t lastBreak = NONE;
    float lengthAtBreak = 0;
    float wordsLengthAtBreak = 0;

    for (size_t i = 0; i < text.size(); ++i) {
        const auto [code, advance] = text[i];
        if (code == U'\n') {
            lines.push_back({start, i, wordsLength});
            start = i + 1;
            length = wordsLength = 0;
            lastBreak = NONE;
            continue;
        }
        if (i > start && mayBreakBetween(text[i - 1].code, code)) {
            lastBreak = i;
            lengthAtBreak = length;
            wordsLengthAtBreak = wordsLength;
        }
        while (width > 0 && i > start && !isBlank(code) && length + advance > width + ROUNDING) {
            if (lastBreak == NONE) {
                lastBreak = i;
                lengthAtBreak = length;
                wordsLengthAtBreak = wordsLength;
            }
            lines.push_back({start, lastBreak, wordsLengthAtBreak});
            start = lastBreak;
            length -= lengthAtBreak;
            lastBreak = NONE;
        }
        length += advance;
        // After a wrap this also replaces the old line's length.
        if (!isBlank(code)) wordsLength = length;
    }
    lines.push_back({start, text.size(), wordsLength});
}

}  // namespace engine

#pragma once

#include <span>
#include <vector>

namespace engine {

struct MeasuredCharacter {
    char32_t code;
    float advance;
};

// Characters from..to of one line; the blanks at its end do not count to its width.
struct TextLine {
    size_t from;
    size_t to;
    float width;
};

// Breaks a text at line ends and, when there is a width, where it would reach beyond it: between words, and inside a
// word only when it does not fit a line of its own. Chinese and Japanese break anywhere but before closing marks.
void breakIntoLines(std::span<const MeasuredCharacter> text, float width, std::vector<TextLine>& lines);

}  // namespace engine

/*
 * Builds labels from one set of options; a paragraph picks its own shadow by asking `isDark` about
 * its colour.
 */
#include "toolkit/Labels.h"

#include <algorithm>

namespace game {

Label* makeLabel(const std::string& text, float size, Color3B color, const Shadow& shadow, const char* font) {
    return Label::create({.text = text, .font = font, .size = size, .color = color, .shadow = shadow});
}

Label* makeParagraph(const std::string& text, float size, Color3B color, float width) {
    return Label::create({.text = text,
                          .font = FONT_REGULAR,
                          .size = size,
                          .color = color,
                          .box = {width, 0},
                          .align = HAlign::Left,
                          .shadow = isDark(color) ? Shadow{} : SHADOW_SMALL});
}

bool isDark(Color3B color) {
    // The brightest channel decides, so {127, 127, 127} counts as dark while {0, 0, 128} does not.
    return std::max({color.r, color.g, color.b}) < 128;
}

}  // namespace game

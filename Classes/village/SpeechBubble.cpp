/*
 * Builds a one-line bubble from picture parts, of which only the middle one stretches, so the text
 * left after cutting decides the width.
 */
#include "village/SpeechBubble.h"

#include <cstdlib>

#include "engine/render/NinePatch.h"
#include "engine/render/Sprite.h"
#include "lib/CutText.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

std::string shorten(const std::string& words, int width) {
    // Negative when a line feed ends the line.
    const auto fitting = static_cast<size_t>(std::abs(bytesWithinWidth(words, width)));
    // The dots are added after the cut and are not counted in the width.
    return fitting < words.size() ? words.substr(0, fitting) + ".." : words;
}

}  // namespace

Node* makeSpeechBubble(const std::string& words, int width, float arrow) {
    Label* label = makeLabel(shorten(words, width), 8);
    auto* middle = NinePatch::create("notification_chat_middle.png");
    middle->setContentSize({label->getWidth(), middle->getOriginalSize().height});
    Node* bubble = sideBySide(
        {Sprite::create("notification_chat_left.png"), middle, Sprite::create("notification_chat_right.png")}, 0);
    // With an arrow of 0.25 it hangs at a quarter of the width, overlapping the lower edge by one.
    addAt(bubble, Sprite::create("notification_chat_arrow.png"), {bubble->getWidth() * arrow, 1}, ANCHOR_TOP);
    addAt(bubble, label, centreOf(bubble));
    return bubble;
}

}  // namespace game

/*
 * Lays a number or sign over a bubble made of two caps and a stretched middle. init creates the
 * parts, then setCount writes the text and derives every width and position from it, so a later
 * change of the count goes the same way.
 */
#include "toolkit/CountBubble.h"

#include <string>

#include "engine/render/NinePatch.h"
#include "toolkit/Labels.h"

namespace game {
namespace {

constexpr float FONT_SIZE = 13;
constexpr int LARGEST_COUNT = 999;

// The two signs are negative values and have to be tested before the number is written out. 999 is
// shown as it is, 1000 as "999+".
std::string describe(int count) {
    if (count == CountBubble::ATTENTION) return "!";
    if (count == CountBubble::NEW) return "N";
    return count > LARGEST_COUNT ? std::to_string(LARGEST_COUNT) + "+" : std::to_string(count);
}

}  // namespace

CountBubble* CountBubble::create(int count) {
    return make<CountBubble>(count);
}

bool CountBubble::init(int count) {
    setAnchorPoint({0.5f, 0.5f});
    _left = NinePatch::create("notification_alert_left.png");
    _middle = NinePatch::create("notification_alert_middle.png");
    _right = NinePatch::create("notification_alert_right.png");
    _label = makeLabel("", FONT_SIZE, WHITE, {}, FONT_NUMBER);
    for (Node* part : std::initializer_list<Node*>{_left, _middle, _right, _label}) addChild(part);
    setCount(count);
    return Node::init();
}

void CountBubble::setCount(int count) {
    _count = count;
    setVisible(count != 0);
    _label->setText(describe(count));

    const float height = _middle->getOriginalSize().height;
    // With caps 8 wide and a text of 20 the middle gets 16 and the bubble 32. The lower bound of 1
    // keeps the middle from a zero or negative width.
    const float cap = _left->getOriginalSize().width;
    // The caps are part of a short text's room.
    const float middle = std::max(1.0f, _label->getWidth() - cap / 2);
    setContentSize({middle + 2 * cap, height});
    _middle->setContentSize({middle, height});
    _left->setPosition(cap / 2, height / 2);
    _middle->setPosition(cap + middle / 2, height / 2);
    _right->setPosition(cap * 1.5f + middle, height / 2);
    // The digit 1 has its stroke on the right.
    _label->setPosition(getWidth() / 2 - (count == 1 ? 0.5f : 0), height / 2);
}

}  // namespace game

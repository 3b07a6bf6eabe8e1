/*
 * Draws the background and the two arrows once, in init, and replaces everything between them on
 * each call of show. A click on an arrow only passes a step to the turn callback; the box keeps no
 * week number, so its owner decides whether the step is taken and then calls show with the new
 * content.
 */
#include "records/WeekBox.h"

#include "engine/render/NinePatch.h"
#include "records/EventBanner.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

constexpr float BELOW_TOP = 42;  // its middle
constexpr Size ARROW{24, 24};
constexpr float ARROW_GAP = 17;
constexpr float BORDER = 1;
constexpr float GAP = 6;

}  // namespace

WeekBox* WeekBox::addTo(Node* frame, std::function<void(int weeks)> turn) {
    return addAt(frame, make<WeekBox>(std::move(turn)), {frame->getWidth() / 2, frame->getHeight() - BELOW_TOP});
}

bool WeekBox::init(std::function<void(int weeks)> turn) {
    setContentSize(SIZE);
    addAt(this, NinePatch::create("search_bg.png", SIZE), centreOf(this));
    // The left arrow sits at x = -17 and steps one week back in time, the right one at 275 + 17 =
    // 292.
    for (const auto& [picture, x, weeks] :
         {std::tuple{"arrow6_2.png", -ARROW_GAP, 1}, std::tuple{"arrow6.png", SIZE.width + ARROW_GAP, -1}})
        _arrows.push_back(addAt(
            this, makeButton({.picture = picture, .size = ARROW, .onClick = [turn, weeks = weeks] { turn(weeks); }}),
            {x, SIZE.height / 2}));
    return Node::init();
}

void WeekBox::show(Node* picture, const std::vector<Node*>& lines, const JsonView& reward) {
    if (_content) _content->removeFromParent();
    _content = addAt(this, Node::create(), {}, ANCHOR_BOTTOM_LEFT, 1);
    const float middle = SIZE.height / 2;
    addAt(_content, picture, {BORDER, middle}, ANCHOR_LEFT);
    Node* button = addAt(_content, makeRewardButton(reward), {SIZE.width - GAP, middle}, ANCHOR_RIGHT);
    const float left = BORDER + picture->getWidth() + GAP;
    // A picture 80 wide puts left at 1 + 80 + 6 = 87; with a button 40 wide, the lines get 275 -
    // 12 - 40 - 87 = 136.
    for (Node* line : lines) fitWidth(line, SIZE.width - 2 * GAP - button->getWidth() - left);
    addAt(_content, oneBelowAnother(lines, 3), {left, middle}, ANCHOR_LEFT);
}

void WeekBox::setArrowsEnabled(bool enabled) {
    for (RVKControlButton* arrow : _arrows) arrow->setEnabled(enabled);
}

}  // namespace game

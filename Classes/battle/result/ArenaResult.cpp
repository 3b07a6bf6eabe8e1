/*
 * Plays the change of the ladder points as a chain of steps. The old points appear first, then the
 * gain floats up from them and fades, and at last the new points take their place, with the
 * winning streak if there is one. Each step starts the next through an action, and the caller's
 * onDone is called at the end of the last.
 */
#include "battle/result/ArenaResult.h"

#include <string>
#include <utility>

#include "battle/result/ResultEffects.h"
#include "battle/result/ShinyLabel.h"
#include "constants/Colours.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr Rect WIDE_BOX{{12, 46}, {276, 135}};
// Relative to the box and not to the view: (138, 67.5).
constexpr Vec2 MIDDLE{WIDE_BOX.size.width / 2, WIDE_BOX.size.height / 2};
constexpr float RISE = 22;

Label* makePoints(int points) {
    return makeLabel(std::to_string(points), 40, WHITE, SHADOW_LARGE, FONT_NUMBER);
}

}  // namespace

bool ArenaResult::init(const BattleResult& result, std::function<void()> onDone) {
    if (!ResultView::init(result)) return false;
    _onDone = std::move(onDone);
    _box = addBox(WIDE_BOX);
    makeLadderPoint();
    return true;
}

void ArenaResult::makeLadderPoint() {
    Label* title = makeLabel(text("0946"), 11, COLOR_SILVER);
    addAt(_box, title, {MIDDLE.x, WIDE_BOX.size.height - 18});
    fadeInLater(title, 0);
    _points = addAt(_box, makePoints(_result.arena.before), MIDDLE);
    popIn(_points, 0.5f);
    // Leaves the old points on show until 1.5 seconds have passed.
    runAction(action::sequence({action::delay(1.5f), action::call([this] { makeResultPoint(); })}));
}

// The gain rises out of the old points and leaves the new ones behind.
void ArenaResult::makeResultPoint() {
    const int gain = _result.arena.gain;
    const Color3B color = gain > 0 ? COLOR_LIGHT_GREEN : gain < 0 ? COLOR_PINK : COLOR_SILVER;
    // std::to_string writes a minus but no plus, so the plus is added by hand: 12 becomes "(+12)",
    // -7 "(-7)" and 0 "(0)".
    const std::string written = (gain > 0 ? "(+" : "(") + std::to_string(gain) + ")";
    Label* label = addAt(_box, makeLabel(written, 25, color, SHADOW_LARGE, FONT_NUMBER), MIDDLE, ANCHOR_CENTER, 1);
    label->setOpacity(0);
    // The label rises 22 while it fades in and another 22 while it fades out. It removes itself
    // only after the next step has been called.
    label->runAction(action::sequence({action::together({action::fadeIn(0.5f), action::moveBy(0.5f, {0, RISE})}),
                                       action::together({action::fadeOut(0.5f), action::moveBy(0.5f, {0, RISE})}),
                                       action::call([this] { makeWinningStreak(); }), action::removeSelf()}));
}

void ArenaResult::makeWinningStreak() {
    // The old points are only hidden and stay in the box, so the pointer remains usable.
    _points->setVisible(false);
    Label* points = makePoints(_result.arena.before + _result.arena.gain);
    points->setColor(COLOR_GOLD);
    // Half the label's size back from the middle is its lower left corner, which keeps the new
    // points centred where the old ones were.
    const Vec2 corner{MIDDLE.x - points->getWidth() / 2, MIDDLE.y - points->getHeight() / 2};
    _box->addChild(makeShinyLabel(points, corner, {.barColor = WHITE, .trailColor = COLOR_CREAM}));

    if (const int wins = _result.arena.wins; wins > 0) {
        Node* streak = sideBySide({makeLabel(std::to_string(wins), 20, COLOR_GOLD, SHADOW_MEDIUM, FONT_NUMBER),
                                   makeLabel(text("0945"), 11, WHITE, SHADOW_MEDIUM)},
                                  1);
        popIn(addAt(_box, streak, {MIDDLE.x, 22}));
    }
    // Called with or without a streak. The check is needed because calling an empty std::function
    // throws.
    if (_onDone) _onDone();
}

}  // namespace game

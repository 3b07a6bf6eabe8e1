/*
 * Draws a unit's name, life and cast as sprites and a label on the unit's root, reading size,
 * colour and hit points from the unit each time. makeGauge has to come first: until then updateHp
 * and hideGauge do nothing. The cast's bar is independent of it and exists from beginCast to
 * cancelCast.
 */
#include "battle/unit/UnitBars.h"

#include <algorithm>

#include "battle/unit/Unit.h"
#include "engine/action/Action.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr int BAR_Z = 200;
constexpr float ABOVE_BOARD = 20;
constexpr float NAME_ABOVE_BAR = 1.5f;

}  // namespace

std::string UnitBars::getSize() const {
    // Half size 0 gives "4" and so "bar_bg4.png"; half size 1 gives "5".
    return std::to_string(_unit.getHalfSize() + 4);
}

Vec2 UnitBars::getPosition() const {
    const Sprite* board = _unit.getFootBoard();
    // With a foot board 40 high this is 20 + 20 = 40 above the root's centre, without one 20.
    return centreOf(_unit.getRoot()) + Vec2{0, (board ? board->getHeight() / 2 : 0) + ABOVE_BOARD};
}

// --- Name and life ---

void UnitBars::makeGauge() {
    // The gauge is a child of its frame, so removing the frame takes both away.
    if (_hpGauge) _hpGauge->getParent()->removeFromParent();
    if (_nameLabel) _nameLabel->removeFromParent();

    Sprite* root = _unit.getRoot();
    const Vec2 position = getPosition();
    Sprite* frame = addAt(root, Sprite::create("bar_bg" + getSize() + ".png"), position, ANCHOR_BOTTOM, BAR_Z);
    _hpGauge = addAt(frame, Sprite::create(_unit.getHpBar() + getSize() + ".png"), {0, 0}, ANCHOR_BOTTOM_LEFT);
    _nameLabel = addAt(root, makeLabel(_unit.getLabelText(), 6, _unit.getLabelColor(), SHADOW_AROUND),
                       position + Vec2{0, frame->getHeight() + NAME_ABOVE_BAR}, ANCHOR_BOTTOM, BAR_Z);
}

void UnitBars::updateHp() {
    if (!_hpGauge) return;
    const int max = _unit.getMaxHp();
    // 50 of 200 points give 0.25. A maximum of 0 gives an empty bar instead of a division by zero.
    const float share = max > 0 ? static_cast<float>(_unit.getHp()) / static_cast<float>(max) : 0;
    _hpGauge->setScaleX(std::min(share, 1.0f));
    _hpGauge->setPicture(_unit.getHpBar() + getSize() + ".png");
    _nameLabel->setColor(_unit.getLabelColor());
}

void UnitBars::hideGauge() {
    if (!_hpGauge) return;
    _hpGauge->getParent()->setVisible(false);
    _nameLabel->setVisible(false);
}

// --- The cast ---

void UnitBars::beginCast(float seconds, std::function<void()> then) {
    Sprite* frame = addAt(_unit.getRoot(), Sprite::create("bar_bg" + getSize() + "_2.png"),
                          getPosition() + Vec2{0, 0.5f}, ANCHOR_TOP, BAR_Z);
    // An earlier bar has to be cancelled before, or its frame would stay on the root with nothing
    // pointing to it.
    _castGauge = addAt(frame, Sprite::create("bar6_" + getSize() + ".png"), {0.5f, 0}, ANCHOR_BOTTOM_LEFT);
    _castGauge->setScaleX(0);
    _castGauge->runAction(action::sequence({action::scaleTo(seconds, 1, 1), action::call(std::move(then))}));
}

void UnitBars::cancelCast() {
    if (!_castGauge) return;
    // The function given to beginCast hangs on this action, so a cancelled cast never calls it.
    _castGauge->stopAllActions();
    _castGauge->getParent()->removeFromParent();
    _castGauge = nullptr;
}

}  // namespace game

/*
 * Puts a bar with the gold and the diamond amounts at the foot of the visible area. addTo() hangs
 * it with its top on the lower edge, just out of sight, and slides it up; leave() slides it down
 * again and removes it. refresh() is passed on to the boxes that init() made.
 */
#include "toolkit/WalletBar.h"

#include <utility>

#include "engine/action/Action.h"
#include "engine/base/Director.h"
#include "engine/render/Sprite.h"
#include "toolkit/Layout.h"
#include "toolkit/WalletBox.h"

namespace game {
namespace {

constexpr float SECONDS = 0.25f;

Action* slideTo(Vec2 place) {
    return action::ease(Ease::BounceInOut, action::moveTo(SECONDS, place));
}

}  // namespace

WalletBar* WalletBar::addTo(Node* layer, float x, float scale) {
    const float foot = Director::getInstance()->getVisibleOrigin().y;
    WalletBar* bar = addAt(layer, make<WalletBar>(), {x, foot}, ANCHOR_TOP, Z_ORDER);
    bar->setScale(scale);
    // The rise follows the scale: at 0.5 the bar comes up by 27 * 0.5 = 13.5.
    bar->runAction(slideTo({x, foot + RISE * scale}));
    return bar;
}

bool WalletBar::init() {
    Sprite* ground = Sprite::create("cash_bar.png");
    setContentSize(ground->getContentSize());
    addAt(this, ground, centreOf(this));
    for (const auto& [currency, x] : {std::pair{Currency::Gold, 0.3f}, std::pair{Currency::Diamond, 0.7f}})
        _boxes.push_back(addAt(this, WalletBox::create(currency), {getWidth() * x, getHeight() / 2}, ANCHOR_CENTER, 1));
    return Node::init();
}

void WalletBar::refresh() {
    for (WalletBox* box : _boxes) box->refresh();
}

void WalletBar::leave() {
    // A bar told to leave while still sliding in would otherwise have two moves working on its
    // position.
    stopAllActions();
    runAction(action::sequence(
        {slideTo({getPositionX(), Director::getInstance()->getVisibleOrigin().y}), action::removeSelf()}));
}

}  // namespace game

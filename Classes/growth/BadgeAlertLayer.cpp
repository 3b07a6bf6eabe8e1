/*
 * Shows a popup for an earned badge, with a turning glow behind it and buttons to close or to
 * share. createAll() makes one for each notice the player has waiting, and they are meant to lie
 * in a pile. Both buttons end in close(), which takes the notice off the player's list and tells
 * the caller whether the badge was shared.
 */
#include "growth/BadgeAlertLayer.h"

#include <utility>

#include "constants/Colours.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/render/Sprite.h"
#include "model/Character.h"
#include "platform/JNIManager.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

constexpr Size PANEL{200, 150};
constexpr float CENTRE = PANEL.width / 2;
constexpr float TEXT_WIDTH = PANEL.width - 24;
constexpr Size BUTTON{79, 28};
constexpr float BUTTON_Y = 29;
constexpr float BUTTON_GAP = 5;

constexpr float BADGE_SCALE = 1.2f;
constexpr float GLOW_TURN_SECONDS = 25;

}  // namespace

BadgeAlertLayer* BadgeAlertLayer::create(BadgeNotice notice, Closed closed) {
    return make<BadgeAlertLayer>(std::move(notice), std::move(closed));
}

std::vector<Node*> BadgeAlertLayer::createAll(const Closed& closed) {
    std::vector<Node*> alerts;
    const std::vector<BadgeNotice>& notices = player().getBadgeNotices();
    // Goes backwards: notices A, B, C give popups C, B, A, so A is added last.
    for (auto notice = notices.rbegin(); notice != notices.rend(); ++notice) alerts.push_back(create(*notice, closed));
    return alerts;
}

bool BadgeAlertLayer::init(BadgeNotice notice, Closed closed) {
    _notice = std::move(notice);
    _closed = std::move(closed);
    return Popup::init();
}

void BadgeAlertLayer::build() {
    hideChat();
    // The lowest of a pile darkens the screen for all.
    const bool isLowest = getParent()->findChild<BadgeAlertLayer>() == this;
    // Without a close button, the two buttons below are the way out, and the back key is given to
    // the left one.
    makePanel({.size = PANEL, .dims = isLowest, .closeButton = false});
    makeUi();
    makeButtons();
}

void BadgeAlertLayer::makeUi() {
    float top = PANEL.height - 15;
    // `top` is the edge where the next node may begin. It starts at 150 - 15 = 135 and sinks by
    // the gap and the height of each node. The scale counts too: a badge 40 high at 1.2 takes 48.
    const auto addBelow = [&](Node* node, float gap, int zOrder = 1) {
        top -= gap;
        addAt(getPanel(), node, {CENTRE, top}, ANCHOR_TOP, zOrder);
        top -= node->getHeight() * node->getScaleY();
    };
    addBelow(makeLabel(text("0807"), 10), 0);
    Sprite* badge = Sprite::create(Character::getBadgeImageFileName(_notice.badgeNo));
    badge->setScale(BADGE_SCALE);
    addBelow(badge, 4, 2);
    // `top` now lies at the badge's lower edge, so half its scaled height above that is its
    // middle. This has to stay between the badge and the name, which moves `top` on.
    Sprite* glow =
        addAt(getPanel(), Sprite::create("bg_light.png"), {CENTRE, top + badge->getHeight() * BADGE_SCALE / 2});
    glow->setOpacity(125);
    // Half a turn in 25 seconds, so a full one takes 50.
    glow->runAction(action::repeatForever(action::rotateBy(GLOW_TURN_SECONDS, 180)));
    Label* name = makeLabel(_notice.badgeName, 10, COLOR_GOLD, SHADOW_MEDIUM);
    fitWidth(name, TEXT_WIDTH);
    addBelow(name, 3);
    addBelow(makeLabel(text("0808"), 8), 5);
}

void BadgeAlertLayer::makeButtons() {
    const auto addButton = [this](float side, ButtonOptions options) {
        options.size = BUTTON;
        // `side` is -1 for left and 1 for right: 100 - 42 = 58 and 100 + 42 = 142, which leaves a
        // gap of 5 between buttons 79 wide.
        const float x = CENTRE + side * (BUTTON.width + BUTTON_GAP) / 2;
        return addAt(getPanel(), makeButton(std::move(options)), {x, BUTTON_Y}, ANCHOR_CENTER, 3);
    };
    takeBackKey(addButton(
        -1, {.picture = "button2.png", .text = text("0004"), .fontSize = 10, .onClick = [this] { close(false); }}));
    RVKControlButton* share = addButton(1, {.picture = "button3.png", .onClick = [this] { close(true); }});
    Sprite* people = Sprite::create("xq_btn_facebook.png");
    people->setScale(0.7f);
    addCaptionRow(share, {people, makeLabel(text("0809"), 9, WHITE, SHADOW_MEDIUM)}, 5);
}

void BadgeAlertLayer::close(bool share) {
    // With the notice gone from the list, createAll() won't announce this badge again. It goes
    // whether or not the player shares.
    player().removeBadgeNotice(_notice.badgeNo);
    removeFromParent();
    if (share) JNI::JNIManager::shareBadge(_notice.badgeNo, _notice.badgeName);
    if (_closed) _closed(share);
}

}  // namespace game

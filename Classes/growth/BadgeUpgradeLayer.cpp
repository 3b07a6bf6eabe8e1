/*
 * Lets a badge be raised one level at a time and keeps the popup in step with the server. ask()
 * requests the terms, onTerms() stores them in _terms, and showTerms() rebuilds everything that
 * depends on them under _shown. The button asks for a confirmation before the upgrade is sent;
 * onUpgraded() then celebrates and, a second later, asks for the terms again, so the new level and
 * price come from the server and are not worked out here. _upgrade points into _shown and is null
 * once there is no next level.
 */
#include "growth/BadgeUpgradeLayer.h"

#include <utility>

#include "constants/Colours.h"
#include "core/SoundManager.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/render/Sprite.h"
#include "model/Character.h"
#include "model/GameData.h"
#include "model/ItemOption.h"
#include "network/CharacterInfoRequests.h"
#include "toolkit/Alert.h"
#include "toolkit/CoinBurst.h"
#include "toolkit/Layout.h"
#include "toolkit/Price.h"
#include "toolkit/Reveal.h"
#include "toolkit/ShortMessages.h"
#include "toolkit/WalletBox.h"

namespace game {
namespace {

constexpr Size PANEL{220, 208};
constexpr float CENTRE = PANEL.width / 2;
constexpr Size BOX{190, 152};
constexpr float BOX_Y = 15;
constexpr Vec2 BADGE{CENTRE, 180};
constexpr float BADGE_SCALE = 1.5f;
constexpr float TITLE_Y = 148;
// The columns stand at x 64 and 156, 92 apart. makeColumn() holds its labels to a width of 84,
// which leaves 8 between the two.
constexpr Vec2 NOW{CENTRE - 46, 98};
constexpr Vec2 NEXT{CENTRE + 46, 98};
constexpr Size UPGRADE{127, 27};
constexpr float UPGRADE_Y = 40;

constexpr float CELEBRATION_SECONDS = 1;
constexpr float STARS_EVERY = 0.2f;
constexpr const char* STARS = "stars";

// A gain rises beside a column and fades.
void riseFrom(Node* panel, const std::string& gain, Vec2 place, Color3B color) {
    // Hangs on the panel and not on _shown, so a rebuild of the terms does not cut it short. It
    // lasts 0.5 + 0.3 + 0.2 = 1 second, as long as CELEBRATION_SECONDS, and then removes itself.
    Label* label = addAt(panel, makeLabel(gain, 12, color, SHADOW_MEDIUM, FONT_NUMBER), place, ANCHOR_CENTER, 20);
    label->runAction(action::sequence(
        {action::moveBy(0.5f, {0, 20}), action::delay(0.3f), action::fadeOut(0.2f), action::removeSelf()}));
}

}  // namespace

bool BadgeUpgradeLayer::init(int badgeNo, const std::string& name, Closed closed) {
    _badgeNo = badgeNo;
    _name = name;
    _closed = std::move(closed);
    return Popup::init();
}

void BadgeUpgradeLayer::build() {
    makePanel({.size = PANEL, .picture = "popup4.png"});
    for (const char* picture : {"popup_box.png", "popup_box_frame.png"})
        addAt(getPanel(), NinePatch::create(picture, BOX), {CENTRE, BOX_Y}, ANCHOR_BOTTOM, 1);
    Sprite* badge =
        addAt(getPanel(), Sprite::create(Character::getBadgeImageFileName(_badgeNo)), BADGE, ANCHOR_CENTER, 9);
    badge->setScale(BADGE_SCALE);
    _badge = badge;
    _title = addAt(getPanel(), makeLabel(_name, 12, COLOR_GOLD, SHADOW_LARGE, FONT_BOLD), {CENTRE, TITLE_Y},
                   ANCHOR_CENTER, 7);
    fitWidth(_title, BOX.width - 20);
    _wallet = addAt(getPanel(), WalletBox::create(Currency::Gold), {48, BADGE.y + 8});
    _wallet->setScale(0.75f);
}

void BadgeUpgradeLayer::refreshWallet() {
    _wallet->refresh();
}

// --- What the next level costs and brings ---

void BadgeUpgradeLayer::ask() {
    // Before the first answer the level is 0, so the request goes out. Once level 20 is known
    // there is nothing left to ask for.
    if (_terms.level < MAX_LEVEL) request::getBadgeEnchantInfo(_badgeNo);
}

void BadgeUpgradeLayer::showTerms() {
    // The old button goes with its parent, so both ways on from here must set _upgrade anew:
    // addUpgradeButton() to the new button, showPerfection() to null.
    if (_shown) _shown->removeFromParent();
    _shown = addAt(getPanel(), Node::create(), {}, ANCHOR_BOTTOM_LEFT, 7);
    if (_terms.level >= MAX_LEVEL) {
        showPerfection();
        return;
    }
    addAt(_shown, makeColumn(_terms.level, _terms.valueNow), NOW);
    // From level 19 this column is made for level 20 and so reads "MAX LEVEL" instead of "LV 20".
    addAt(_shown, makeColumn(_terms.level + 1, _terms.valueNext), NEXT);
    addAt(_shown, Sprite::create("arrow6.png"), {CENTRE, NOW.y})->setScale(0.7f);
    addUpgradeButton();
}

Node* BadgeUpgradeLayer::makeColumn(int level, int value) const {
    const bool isBest = level >= MAX_LEVEL;
    // An option number that is not in the game data gives null. The description is then left empty
    // while the level and the value keep their places.
    const ItemOption* option = gameData().findItemOption(_terms.optionNo);
    Node* column = Node::create();
    const auto add = [column](Label* label, float y) {
        fitWidth(label, 84);
        addAt(column, label, {0, y});
    };
    add(makeLabel(isBest ? "MAX LEVEL" : "LV " + std::to_string(level), 11, isBest ? COLOR_GRADE_5 : WHITE,
                  SHADOW_MEDIUM, FONT_NUMBER),
        18);
    add(makeLabel(option ? option->getDesc() : "", 9, COLOR_SILVER), 1);
    add(makeLabel("+" + std::to_string(value), 11, COLOR_GREEN, SHADOW_MEDIUM, FONT_NUMBER), -15);
    return column;
}

void BadgeUpgradeLayer::addUpgradeButton() {
    _upgrade = makeButton({.picture = "button0.png", .size = UPGRADE, .onClick = [this] { onClickUpgradeBtn(); }});
    _upgrade->setPicture(ControlState::Disabled, "button1.png");
    // A price below 1 means a free upgrade, so the caption goes without a price tag.
    // onClickUpgradeBtn() draws the line at the same place.
    if (_terms.price < 1) {
        addCaptionRow(_upgrade, {makeLabel(text("0748"), 10, WHITE, SHADOW_MEDIUM)}, 0);
    } else {
        addCaptionRow(_upgrade,
                      {makePriceTag(_terms.currency, _terms.price), makeLabel(text("0747"), 10, WHITE, SHADOW_MEDIUM)},
                      6);
    }
    addAt(_shown, _upgrade, {CENTRE, UPGRADE_Y});
}

void BadgeUpgradeLayer::showPerfection() {
    // With no button left, onUpgraded() stops early and neither celebrates nor asks again.
    _upgrade = nullptr;
    addAt(_shown, makeColumn(_terms.level, _terms.valueNow), {CENTRE, NOW.y});
    Label* praise = makeLabel(text("0749"), 9, COLOR_IVORY, SHADOW_MEDIUM);
    fitWidth(praise, BOX.width - 16);
    addAt(_shown, praise, {CENTRE, UPGRADE_Y});
    // The glow and the stars belong to the panel and the layer, not to _shown, so they are not
    // cleared by showTerms(). ask() sends nothing more once this level is known.
    addGlow(getPanel(), BADGE, 1, 125, 2);
    schedule(STARS, STARS_EVERY, [this](float) { shootStar(getPanel(), BADGE, 45); });
}

// --- Upgrading ---

void BadgeUpgradeLayer::onClickUpgradeBtn() {
    if (refusesWithout(_terms.currency, _terms.price)) return;
    const bool isFree = _terms.price < 1;
    AlertOptions question{.message = text("0750"), .label1 = text("0004"), .asker = this};
    if (isFree) question.label2 = text("0029");
    // A free upgrade has no currency, an amount of -1 and a second label of its own. A paid one
    // leaves that label unset and hands over its currency and price instead.
    question.currency = isFree ? Currency::None : _terms.currency;
    question.amount = isFree ? -1 : _terms.price;
    question.onButton2 = [this] {
        // The request goes out only if startWaiting() agrees, and only after the second button of
        // the question was pressed.
        if (startWaiting(this, KEY_ENCHANT_BADGE, _upgrade)) request::enchantBadge(_badgeNo);
    };
    Alert::show(std::move(question));
}

void BadgeUpgradeLayer::celebrate() {
    SoundManager::playSound(CHANNEL_EFFECT, "fx_item o.mp3");
    sparkle(getPanel(), BADGE, 60, 0.8f, 1);
    // Jumps to 1.5 * 1.3 = 1.95 and swings back to 1.5 in half a second.
    _badge->setScale(BADGE_SCALE * 1.3f);
    _badge->runAction(swingTo(0.5f, BADGE_SCALE));
    // fitWidth() may have shrunk a long name, so the title returns to the scale it had and not to
    // 1. Only its width is stretched: 0.8 becomes 0.96 wide and stays 0.8 high.
    const float scale = _title->getScale();
    _title->setScale(scale * 1.2f, scale);
    _title->runAction(swingTo(0.4f, scale));
    riseFrom(getPanel(), "+1", NOW + Vec2{34, 8}, COLOR_GOLD);
    // _terms still holds what was known before the upgrade, so the gain is the step just taken:
    // from 10 to 13 rises "+3". This must run before the new terms are stored.
    riseFrom(getPanel(), "+" + std::to_string(_terms.valueNext - _terms.valueNow), NOW + Vec2{34, -25}, COLOR_GREEN);
}

// --- Replies ---

void BadgeUpgradeLayer::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<BadgeUpgradeLayer> REPLIES[] = {
        {KEY_GET_BADGE_ENCHANT_INFO, &BadgeUpgradeLayer::onTerms, &BadgeUpgradeLayer::onRefused},
        {KEY_ENCHANT_BADGE, &BadgeUpgradeLayer::onUpgraded, &BadgeUpgradeLayer::onRefused},
    };
    answer(this, REPLIES, message);
}

void BadgeUpgradeLayer::onTerms(const ServerMessage& message) {
    // Terms that belong to another badge would overwrite these, so they are dropped.
    if (!message.mayAnswer("badgeNo", _badgeNo)) return;
    _terms = {.level = message["b_level"].asInt(),
              .optionNo = message["optAbil"].asInt(),
              .valueNow = message["beforeValue"].asInt(),
              .valueNext = message["afterValue"].asInt(),
              // What isn't paid for in gold takes seals, however the server calls them here.
              .currency = readCurrency(message["enchantType"], Currency::Seal),
              .price = message["enchantPrice"].asInt64()};
    showTerms();
}

void BadgeUpgradeLayer::onUpgraded(const ServerMessage& message) {
    // Set ahead of the check below, so closing reports that a badge has grown even when the rest
    // of the answer is passed over.
    _isUpgraded = true;
    // The answer may be to the popup before this one.
    if (!_upgrade || !message.mayAnswer("badgeNo", _badgeNo)) return;
    celebrate();
    // The button stays off until showTerms() replaces it, so nobody can buy again at the old price
    // during the celebration.
    _upgrade->setEnabled(false);
    scheduleOnce("terms", CELEBRATION_SECONDS, [this](float) { ask(); });
}

void BadgeUpgradeLayer::onRefused(const ServerMessage& message) {
    showError(message.getText());
}

void BadgeUpgradeLayer::onClickClose() {
    // Removal may free this layer, so the callback and the flag are taken into locals first. The
    // callback runs last and touches nothing of the layer.
    const Closed closed = std::move(_closed);
    const bool isUpgraded = _isUpgraded;
    removeFromParent();
    if (closed) closed(isUpgraded);
}

}  // namespace game

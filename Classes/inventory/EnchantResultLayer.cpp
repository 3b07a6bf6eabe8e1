/*
 * Stages the result of an upgrade. create() picks the subclass for the kind of outcome, and
 * playOpening() takes the tune, the length and the effects from OPENINGS. An opening either shakes
 * the icon and then calls endOpening(), or gives the icon away to be swallowed. The answer arrives
 * separately through showOutcome(), and subclasses read it with getOutcome(). They share the icon
 * in the middle and its glow, either of which may be null.
 */
#include "inventory/EnchantResultLayer.h"

#include <algorithm>
#include <utility>

#include "constants/Colours.h"
#include "engine/action/Action.h"
#include "engine/render/Sprite.h"
#include "inventory/BetterItemResult.h"
#include "inventory/NewOptionsResult.h"
#include "inventory/ProductsResult.h"
#include "lib/Shake.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr float SHAKING = 3.5f;
constexpr Color3B MAGENTA{255, 0, 255};

struct Opening {
    Upgrade upgrade;
    const char* tune;
    // How long the icon shakes, or the time that is passed to swallow().
    float seconds;
    const char* glow = "item_glow_2.png";
    bool hasCircles = false;
    bool takesItemAway = false;  // into a cloud of that colour
    Color3B cloud = WHITE;
};

// playOpening() uses the entry it finds without a check, so every Upgrade value needs one here.
constexpr Opening OPENINGS[] = {
    {Upgrade::Enchant, "fx_item up.mp3", 2.5f, "item_glow.png"},
    {.upgrade = Upgrade::Magic, .tune = "fx_item magic.mp3", .seconds = 3.5f, .hasCircles = true},
    {.upgrade = Upgrade::Transcend, .tune = "fx_item magic.mp3", .seconds = 3.5f, .hasCircles = true},
    {.upgrade = Upgrade::Dismantle,
     .tune = "fx_resolve.mp3",
     .seconds = 2,
     .takesItemAway = true,
     .cloud = COLOR_GREEN},
    {.upgrade = Upgrade::Synthesis, .tune = "fx_resolve.mp3", .seconds = 2, .takesItemAway = true},
    {.upgrade = Upgrade::OptionReset, .tune = "fx_resolve.mp3", .seconds = 2, .takesItemAway = true, .cloud = MAGENTA},
    {.upgrade = Upgrade::OptionRetry, .tune = "fx_resolve.mp3", .seconds = 1, .takesItemAway = true, .cloud = MAGENTA},
};

}  // namespace

EnchantResultLayer* EnchantResultLayer::create(const UpgradeResultOptions& options) {
    switch (options.upgrade) {
        case Upgrade::Dismantle:
        case Upgrade::Synthesis:
            return make<ProductsResult>(options);
        case Upgrade::OptionReset:
        case Upgrade::OptionRetry:
            return make<NewOptionsResult>(options);
        default:
            return make<BetterItemResult>(options);
    }
}

bool EnchantResultLayer::init(UpgradeResultOptions options) {
    _options = std::move(options);
    // The asker and `onClose` are handed to the base class, so subclasses can't count on finding
    // them in getOptions() afterwards.
    return OutcomeScreen::init(std::exchange(_options.asker, nullptr), std::move(_options.onClose));
}

void EnchantResultLayer::showOutcome(UpgradeOutcome outcome) {
    // Stored before takeAnswer(), so that whatever this sets off can already read the outcome.
    _outcome = std::move(outcome);
    takeAnswer();
}

// --- The opening ---

void EnchantResultLayer::playOpening() {
    const Opening& opening = *std::ranges::find(OPENINGS, _options.upgrade, &Opening::upgrade);
    playTune(opening.tune);
    const Vec2 place = at(0.5f, ICON_Y);
    _icon = addIcon(getItem(), place, false, true);
    Node* name = addName(getItem(), place);
    if (opening.takesItemAway) {
        // From here on getIcon() gives null, and replaceIcon() has nothing to remove. The shake
        // below, with its call to endOpening(), is left out on this path.
        swallow(std::exchange(_icon, nullptr), name, opening.seconds, opening.cloud);
        return;
    }
    _glow = addGlow(_icon, opening.glow);
    if (opening.hasCircles) addCircles();
    _icon->runAction(
        action::sequence({Shake::create(opening.seconds, SHAKING), action::call([this] { endOpening(); })}));
}

Node* EnchantResultLayer::addName(const Item& item, Vec2 iconPlace) {
    return OutcomeScreen::addName(item.getName(), item.getGradeColor(), iconPlace);
}

// Three circles close in on the item, one after the other.
void EnchantResultLayer::addCircles() {
    // The circles wait for 0, 0.5 and 1 second and then shrink for 1.5, 1.9 and 2.3, so the last
    // is gone after 3.3 seconds, within the 3.5 of the openings that have them. As children of the
    // icon they shake along with it.
    for (int i = 0; i < 3; ++i) {
        const auto number = static_cast<float>(i);
        Sprite* circle = addAt(_icon, Sprite::create("item_magic1.png"), centreOf(_icon), ANCHOR_CENTER, 58);
        circle->setScale(15);
        // Unseen until its delay is over, or each circle would show at its full starting size
        // while it waits.
        circle->setOpacity(0);
        circle->runAction(action::sequence(
            {action::delay(0.5f * number),
             action::together(
                 {action::fadeIn(0.5f), action::ease(Ease::ExponentialOut, action::scaleTo(1.5f + 0.4f * number, 1))}),
             action::removeSelf()}));
    }
}

// --- What outcomes share ---

void EnchantResultLayer::replaceIcon(const Item& item, bool showEnchant) {
    const Vec2 place = at(0.5f, ICON_Y);
    if (_icon) _icon->removeFromParent();
    // The glow was made for the old icon, so fadeGlow() must not reach for it any more.
    _glow = nullptr;
    _icon = addIcon(item, place, false, showEnchant);
}

void EnchantResultLayer::fadeGlow() {
    // The field is emptied at once, so a second call during the fade does nothing.
    if (Node* glow = std::exchange(_glow, nullptr))
        glow->runAction(action::sequence({action::fadeOut(0.3f), action::removeSelf()}));
}

}  // namespace game

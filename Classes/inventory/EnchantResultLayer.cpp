#include "inventory/EnchantResultLayer.h"

#include <algorithm>

#include "constants/Colours.h"
#include "engine/action/Action.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/RenderTexture.h"
#include "inventory/BetterItemResult.h"
#include "inventory/NewOptionsResult.h"
#include "inventory/ProductsResult.h"
#include "lib/Shake.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr int Z_ICON = 20;
constexpr int Z_CLOUD = 100;
constexpr float SHAKING = 3.5f;
constexpr Color3B MAGENTA{255, 0, 255};

struct Opening {
    Upgrade upgrade;
    const char* tune;
    float seconds;
    const char* glow = "item_glow_2.png";
    bool hasCircles = false;
    bool takesItemAway = false;  // into a cloud of that colour
    Color3B cloud = WHITE;
};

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
    return OutcomeScreen::init(_options.asker, std::move(_options.onClose));
}

void EnchantResultLayer::showOutcome(UpgradeOutcome outcome) {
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
    addGlow(opening.glow);
    if (opening.hasCircles) addCircles();

    Action* shake = Shake::create(opening.seconds, SHAKING);
    if (!opening.takesItemAway) {
        _icon->runAction(action::sequence({shake, action::call([this] { endOpening(); })}));
        return;
    }
    _cloud = addCloud(place, opening.cloud);
    name->runAction(action::sequence({action::fadeOut(opening.seconds), action::removeSelf()}));
    _glow->runAction(action::sequence({action::delay(opening.seconds / 2), action::hide()}));
    _icon->runAction(
        action::sequence({action::together({shake, action::fadeOut(opening.seconds / 2)}), action::call([this] {
                              _icon = _glow = nullptr;
                              endOpening();
                          }),
                          action::removeSelf()}));
}

Node* EnchantResultLayer::addIcon(const Item& item, Vec2 place, bool showCount, bool showEnchant) {
    Node* icon = item.getItemImage(showCount, showEnchant);
    Item::removeCantEquipLayer(icon);
    return addAt(getStage(), flatten(icon), place, ANCHOR_CENTER, Z_ICON);
}

Node* EnchantResultLayer::addName(const Item& item, Vec2 iconPlace) {
    Label* name = makeLabel(item.getName(), 11, item.getGradeColor(), SHADOW_MEDIUM, FONT_BOLD);
    return addAt(getStage(), name, iconPlace - Vec2{0, Item::ICON_SIZE.height / 2 + 4}, ANCHOR_TOP, Z_ICON);
}

void EnchantResultLayer::addGlow(const char* picture) {
    _glow = addAt(_icon, Sprite::create(picture), centreOf(_icon), ANCHOR_CENTER, 57);
    _glow->setOpacity(0);
    _glow->runAction(action::fadeIn(2.5f));
}

// Three circles close in on the item, one after the other.
void EnchantResultLayer::addCircles() {
    for (int i = 0; i < 3; ++i) {
        const auto number = static_cast<float>(i);
        Sprite* circle = addAt(_icon, Sprite::create("item_magic1.png"), centreOf(_icon), ANCHOR_CENTER, 58);
        circle->setScale(15);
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
    _glow = nullptr;
    _icon = addIcon(item, place, false, showEnchant);
}

void EnchantResultLayer::fadeGlow() {
    if (Node* glow = std::exchange(_glow, nullptr))
        glow->runAction(action::sequence({action::fadeOut(0.3f), action::removeSelf()}));
}

Node* EnchantResultLayer::addCloud(Vec2 place, Color3B color) {
    ParticleSystem* cloud = ParticleSystem::create(ParticleKind::Galaxy);
    cloud->setColor(color);
    cloud->setScale(0.5f);
    return addAt(getStage(), cloud, place, ANCHOR_CENTER, Z_CLOUD);
}

Vec2 EnchantResultLayer::shrinkCloud(float seconds) {
    Node* cloud = std::exchange(_cloud, nullptr);
    if (!cloud) return at(0.5f, ICON_Y);
    cloud->runAction(action::sequence({action::scaleTo(seconds, 0), action::removeSelf()}));
    return cloud->getPosition();
}

}  // namespace game

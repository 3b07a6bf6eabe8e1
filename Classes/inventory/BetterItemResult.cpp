/*
 * Plays the outcome of working on one item: the kind of upgrade picks the show, for enchanting the
 * outcome's condition picks it further, and the confirm button follows. The shows are put together
 * from shared pieces such as a banner, a status text, a new icon, glowing rays and a level number.
 * When an item breaks, or durability saves its level, the plain icon is hidden and a BreakingItem
 * plays in its place.
 */
#include "inventory/BetterItemResult.h"

#include "constants/Colours.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/render/Sprite.h"
#include "engine/text/BitmapLabel.h"
#include "inventory/BreakingItem.h"
#include "model/GameData.h"
#include "toolkit/ItemIcon.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/Shade.h"

namespace game {
namespace {

constexpr float RAY_REACH = 90;
constexpr float RAYS_EVERY = 0.2f;
constexpr float LEVEL_SCALE = 1.3f;

}  // namespace

void BetterItemResult::playOutcome() {
    // The play methods dereference the item without looking again, so its absence has to be dealt
    // with here.
    if (!getOutcome().item) {
        addConfirmButton();
        return;
    }
    fadeGlow();
    switch (getOptions().upgrade) {
        case Upgrade::Magic:
            playMagic();
            break;
        case Upgrade::Transcend:
            playTranscendence();
            break;
        // Upgrade::Enchant has no case of its own and comes here, as does whatever else is not
        // named above.
        default:
            playEnchant();
    }
    addConfirmButton();
}

// --- Enchanting ---

void BetterItemResult::playEnchant() {
    const Item& item = *getOutcome().item;
    if (getOutcome().condition != ENCHANT_BETTER) addFailure();
    switch (getOutcome().condition) {
        case ENCHANT_BETTER: {
            addBanner(Banner::Success);
            addLine(item.getBaseAbilityKind() + " " + std::to_string(item.getBaseAbility()), COLOR_IVORY);
            playTune("fx_item o.mp3");
            addStatus(text("0622", item.getEnchant()), COLOR_GOLD);
            replaceIcon(item, false);
            celebrate(false);
            // The number hangs on what getIcon() returns at that moment, so it is added after
            // replaceIcon(). Its scale is set anew here: it starts at 0.1, swells to 3.5 in 0.8
            // seconds and settles at 1.3 in another 0.8.
            Node* level = addLevel(item);
            level->setScale(0.1f);
            level->runAction(action::sequence({action::ease(Ease::ElasticInOut, action::scaleTo(0.8f, 3.5f)),
                                               action::ease(Ease::ElasticInOut, action::scaleTo(0.8f, LEVEL_SCALE))}));
            break;
        }
        case ENCHANT_BROKEN:
            playBreak(item);
            break;
        case ENCHANT_WORSE:
            playLoss(item);
            break;
        // Conditions not named above end here, unknown numbers from the server included; the icon
        // stays as it is.
        default:
            playTune("fx_item x.mp3");
            addStatus(text("0309"), COLOR_CORAL);
    }
}

void BetterItemResult::playLoss(const Item& item) {
    // A saved item did not fall apart, so mend() runs at once and finds no halves to clear. The
    // durability is passed on as it came: with 4, the label reads 5 first and then 4.
    if (getOutcome().isSaved) {
        addStatus(text("0848"), COLOR_SILVER);
        getIcon()->setVisible(false);
        addAt(getStage(), BreakingItem::create(item), getIcon()->getPosition(), ANCHOR_CENTER, 21)
            ->mend(item.getEnchantDurability());
        return;
    }
    playTune("fx_item x 3.mp3");
    addStatus(text("0623", item.getEnchant()), COLOR_CORAL);
    replaceIcon(item, false);
    // Level 0 has no number to show.
    if (item.getEnchant() == 0) return;
    Node* level = addLevel(item);
    // Lifted by 10 and dropped by 10, so it lands in the very place addLevel() chose.
    level->setPosition(level->getPosition() + Vec2{0, 10});
    level->runAction(action::ease(Ease::BounceOut, action::moveBy(0.8f, {0, -10})));
}

void BetterItemResult::playBreak(const Item& item) {
    const bool isSaved = getOutcome().isSaved;
    if (!isSaved) playTune("fx_item x 2.mp3");
    addStatus(text(isSaved ? "0848" : "0308"), isSaved ? COLOR_SILVER : COLOR_CORAL);
    getIcon()->setVisible(false);
    // What follows the crack runs later, so the callback copies isSaved and the durability instead
    // of holding on to the item reference.
    BreakingItem* breaking = addAt(getStage(), BreakingItem::create(item), getIcon()->getPosition(), ANCHOR_CENTER, 21);
    // The server tells the durability of an item that would have broken as it was before.
    breaking->fallApart([breaking, isSaved, left = item.getEnchantDurability() - 1] {
        // mend() starts its count one above what it is given: when the server sends 5, left is 4
        // and the label goes from 5 to 4.
        if (isSaved) breaking->mend(left);
    });
}

// --- Magic and transcendence ---

void BetterItemResult::playMagic() {
    const Item& item = *getOutcome().item;
    addBanner(Banner::SilverComplete);
    // A number that the game data does not know only costs this line; the rest still plays.
    if (const MagicEnchantInfo* magic = gameData().findMagicEnchant(item.getMagicEnchant()))
        addLine(magic->meName + "(" + magic->meDesc + ")", COLOR_SKY_BLUE);
    addStatus(text("0310"), COLOR_SKY_BLUE);
    replaceIcon(item, true);
    celebrate(true);
}

void BetterItemResult::playTranscendence() {
    const Item& item = *getOutcome().item;
    addBanner(Banner::Success);
    addLine(item.getBaseAbilityKind() + " " + std::to_string(item.getBaseAbility()), COLOR_IVORY);
    addStatus(text("0622", item.getEnchant()), COLOR_GOLD);
    playTune("fx_item o.mp3");
    replaceIcon(item, false);
    celebrate(false);
}

// --- What it is made of ---

void BetterItemResult::celebrate(bool isMagic) {
    const Vec2 place = at(0.5f, ICON_Y);
    addAt(getStage(), Sprite::create(isMagic ? "item_glow_2.png" : "item_glow.png"), place, ANCHOR_CENTER, 19);
    addLights(isMagic ? "bg_light2_2.png" : "bg_light2.png", place);
    startRays(isMagic ? "bg_light3_2.png" : "bg_light3.png", place, RAY_REACH, RAYS_EVERY);
}

void BetterItemResult::addLine(const std::string& text, Color3B color) {
    Label* line = makeLabel(text, 10, color);
    fitWidth(line, getStage()->getWidth() - 40);
    addShade(line);
    addAt(getStage(), line, at(0.5f, 0.7f) + Vec2{0, 3}, ANCHOR_CENTER, 20);
}

Node* BetterItemResult::addLevel(const Item& item) {
    auto* level = BitmapLabel::create(
        {.text = "+" + std::to_string(item.getEnchant()), .font = BM_FONT_PRICE, .color = COLOR_GOLD});
    level->setScale(LEVEL_SCALE);
    // Anchored at its centre, so the scaling in playEnchant() grows the number around its middle
    // and not out of a corner.
    return addAt(getIcon(), level, {level->getWidth() / 2, ITEM_ICON_SIZE.height - level->getHeight() / 2},
                 ANCHOR_CENTER, 10);
}

}  // namespace game

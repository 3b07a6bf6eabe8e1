/*
 * Shows an item icon that can split in two and become whole again. init() flattens the icon into
 * one sprite; fallApart() runs a crack down it, hides it and cuts two halves from its frame;
 * mend() fades the halves out, shows the whole again and counts the durability down by one. The
 * halves wait in _halves between the two calls, and mend() also works without a fall before it.
 */
#include "inventory/BreakingItem.h"

#include <utility>

#include "constants/Colours.h"
#include "core/SoundManager.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/render/RenderTexture.h"
#include "engine/scene/Layer.h"
#include "engine/text/BitmapLabel.h"
#include "model/Effect.h"
#include "model/GameData.h"
#include "model/Item.h"
#include "toolkit/EffectSprite.h"
#include "toolkit/ItemIcon.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr Size SIZE = ITEM_ICON_SIZE;
constexpr int PROTECTION = 71;  // the effect, and
constexpr int PROTECTION_SOUND = 45;
constexpr Color3B PROTECTION_COLOR = COLOR_PINK;
// Shared by the rising words and the count, so the words go as the number changes.
constexpr float UNTIL_COUNTED = 1.3f;

// Also of what is fading and what hangs on it.
void vanish(Node* node, float seconds) {
    for (const auto& child : node->getChildren()) child->runAction(action::fadeOut(seconds));
    node->runAction(action::sequence({action::fadeOut(seconds), action::removeSelf()}));
}

std::string describeDurability(int durability) {
    return std::to_string(durability) + "/" + std::to_string(gameData().getGameConfig().maxEnchantDurability);
}

}  // namespace

bool BreakingItem::init(const Item& item) {
    setContentSize(SIZE);
    Node* icon = makeItemIcon(item, false, false);
    removeCantEquipCover(icon);
    // Flattened into a single picture, since addHalf() cuts both halves out of one frame.
    _whole = addAt(this, flatten(icon), centreOf(this));
    // Stays empty at level 0, and addHalf() then hangs no label on its piece.
    if (item.getEnchant() > 0) _level = "+" + std::to_string(item.getEnchant());
    return Node::init();
}

void BreakingItem::fallApart(std::function<void()> then) {
    constexpr float SECONDS = 0.4f;
    ColorLayer* crack = ColorLayer::create({0, 0, 0, 0}, {1, 1});
    // The crack is centred on the top edge. While it stretches to the full height, its centre
    // sinks by half of that, so its upper end stays at the top and only the lower end runs down.
    addAt(this, crack, {SIZE.width / 2, SIZE.height}, ANCHOR_CENTER, 30);
    const auto fall = [this, then = std::move(then)] {
        _whole->setVisible(false);
        addHalf(-1, _level);
        addHalf(1, {});
        // Comes after both halves are stored, because this may call mend(), which has to find them
        // in _halves.
        if (then) then();
    };
    crack->runAction(action::sequence(
        {action::delay(0.1f), action::fadeIn(0),
         action::ease(Ease::ExponentialIn, action::together({action::scaleTo(SECONDS, 1, SIZE.height),
                                                             action::moveBy(SECONDS, {0, -SIZE.height / 2})})),
         action::call(fall), action::removeSelf()}));
}

void BreakingItem::addHalf(float side, const std::string& level) {
    constexpr float SECONDS = 0.4f;
    constexpr float TURN = 5;
    const float half = SIZE.width / 2;
    Sprite* piece = Sprite::create(_whole->getFrame()->getPart({side < 0 ? 0 : half, 0, half, SIZE.height}));
    // Each half is anchored at its inner edge, so the two meet in the middle and cover the whole
    // exactly before they part. With side -1 the piece moves left by 0.3 of the width and turns by
    // -5 degrees.
    addAt(this, piece, centreOf(this), side < 0 ? ANCHOR_RIGHT : ANCHOR_LEFT, 20);
    piece->runAction(
        action::ease(Ease::ExponentialIn, action::together({action::moveBy(SECONDS, {side * 0.3f * SIZE.width, 0}),
                                                            action::rotateBy(SECONDS, side * TURN)})));
    if (!level.empty())
        addAt(piece, BitmapLabel::create({.text = level, .font = BM_FONT_PRICE, .color = COLOR_GOLD}), {0, SIZE.height},
              ANCHOR_TOP_LEFT);
    _halves.push_back(piece);
}

// --- Protection ---

void BreakingItem::mend(int durability) {
    SoundManager::playNumberedEffect(CHANNEL_EFFECT, PROTECTION_SOUND, "fx_effect_45.mp3", false);
    _whole->setVisible(true);
    // The halves remove themselves after fading, so _halves is emptied right away and keeps no
    // pointers to them.
    for (Sprite* half : std::exchange(_halves, {})) vanish(half, 0.5f);

    const Effect* effect = gameData().findEffect(PROTECTION);
    // Without the effect or its sprite only the shield is missing; the words and the count go on.
    if (Sprite* shield = effect ? makeEffectSprite(*effect) : nullptr) {
        shield->setScale(2);
        shield->setColor(PROTECTION_COLOR);
        addAt(this, shield, centreOf(this), ANCHOR_CENTER, 40);
    }

    Label* words = makeLabel(text("0850"), 9, PROTECTION_COLOR);
    addAt(this, words, {SIZE.width + 5, SIZE.height / 2 - 5}, ANCHOR_LEFT, 41);
    words->runAction(action::tintTo(1, COLOR_SILVER));
    words->runAction(action::sequence({action::moveBy(UNTIL_COUNTED, {0, 20}), action::removeSelf()}));
    countDown(durability);
}

void BreakingItem::countDown(int durability) {
    // Begins with the figure before the loss: given 4 where the maximum is 10, it reads 5/10 for
    // 1.3 seconds and then 4/10.
    Label* label = makeLabel(describeDurability(durability + 1), 10, PROTECTION_COLOR, SHADOW_MEDIUM, FONT_NUMBER);
    addAt(this, label, {SIZE.width / 2 + 0.5f, 2}, ANCHOR_BOTTOM, 99);
    label->runAction(action::sequence({action::delay(UNTIL_COUNTED), action::call([label, durability] {
                                           SoundManager::playSoundWithPitch(CHANNEL_EFFECT, "fx_fail_crystal.mp3",
                                                                            false, 1.2f, 0, 1);
                                           label->setText(describeDurability(durability));
                                       })}));
}

}  // namespace game

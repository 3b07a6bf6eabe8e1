/*
 * Builds the picture of one product in the diamond shop. init picks one of two layouts and keeps a
 * copy of the product, then stacks the background, the diamonds, the percent badge, the bonus item
 * and the buy button, leaving out the badge or the item when there is none to show. The buy button
 * is the one part kept in a field: setBuyEnabled and showPrice work on it later, so they may be
 * called only after init.
 */
#include "market/CashCard.h"

#include "constants/Colours.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/render/NinePatch.h"
#include "engine/render/Sprite.h"
#include "lib/Numbers.h"
#include "toolkit/ItemIcon.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/Reveal.h"

namespace game {

// The measures that differ between the small and the large card, counted from the card's lower
// left corner. Horizontal places are missing because the parts take them from the card's width.
struct CashCard::Layout {
    Size size;
    float pictureY, pictureScale, glowScale;
    const char* badgePicture;
    Size badge;
    float percentSize;
    float bonusScale;
    float countY, countSize;
    Size button;
    float buttonY;
};

namespace {

constexpr float BUTTON_SCALE = 0.95f;
constexpr Size BONUS{44, 56};
constexpr float BONUS_MARGIN = 5;
constexpr float CAPTION_GAP = 3;
constexpr float PRICE_MARGINS = 10;

// Where and when one sparkle plays over the diamonds. The delay passes once, before the first run;
// the pause follows each run.
struct Sparkle {
    Vec2 place;  // from the middle of the diamonds, in parts of their picture
    float delay;
    float pause;
};
// The unequal delays and pauses keep the three sparkles out of step. A place of {-0.3, 0.05} lies
// at 20% of the picture's width and 55% of its height.
constexpr Sparkle SPARKLES[] = {
    {{-0.3f, 0.05f}, 0, 1.3f},
    {{0.05f, 0.3f}, 0.7f, 1.7f},
    {{0.32f, -0.1f}, 1.2f, 0.9f},
};

// A store that has said nothing yet tells the price before it takes any money.
std::string getPriceText(const CashProduct& product) {
    const std::string price = product.getPrice();
    return price.empty() ? text("0143") : price;
}

}  // namespace

CashCard* CashCard::create(const CashCardOptions& options) {
    return make<CashCard>(options);
}

bool CashCard::init(const CashCardOptions& options) {
    static constexpr Layout LAYOUT_SMALL{.size = SMALL,
                                         .pictureY = 63,
                                         .pictureScale = 0.55f,
                                         .glowScale = 0.85f,
                                         .badgePicture = "bonus_bg3.png",
                                         .badge = {39, 19},
                                         .percentSize = 11.5f,
                                         .bonusScale = 0.6f,
                                         .countY = 36,
                                         .countSize = 9,
                                         .button = {74.9f, 25},
                                         .buttonY = 17};
    static constexpr Layout LAYOUT_LARGE{.size = LARGE,
                                         .pictureY = 122,
                                         .pictureScale = 1.35f,
                                         .glowScale = 1.75f,
                                         .badgePicture = "bonus_bg2.png",
                                         .badge = {64, 30},
                                         .percentSize = 18,
                                         .bonusScale = 1,
                                         .countY = 56,
                                         .countSize = 14,
                                         .button = {118.3f, 30},
                                         .buttonY = 26};
    const Layout& layout = options.isLarge ? LAYOUT_LARGE : LAYOUT_SMALL;
    // The options only refer to the product, while showPrice needs it long after init. The copy
    // must also be there before makeBuyButton, which reads the price from it.
    _product = options.product;
    setContentSize(layout.size);
    addAt(this, NinePatch::create("popup4.png", layout.size), centreOf(this));
    makeDiamonds(options, layout);
    if (options.showsPercent && options.product.bonusPercent > 0) makePercent(options.product.bonusPercent, layout);
    // The item is read without a test for null, so a product without a bonus still needs an item,
    // with number 0.
    if (options.product.bonusItem->getNo() != 0) makeBonusItem(options, layout);
    makeBuyButton(options, layout);
    return true;
}

void CashCard::setBuyEnabled(bool enabled) {
    _buy->setTouchEnabled(enabled);
}

// Reads the price anew, since the store may have named it after the card was made. The new title
// can be wider than the old one, so it is fitted again, with 5 left free on either side.
void CashCard::showPrice() {
    _buy->setTitle(getPriceText(_product));
    fitWidth(_buy->getTitleLabel(), _buy->getWidth() - PRICE_MARGINS);
}

void CashCard::makeDiamonds(const CashCardOptions& options, const Layout& layout) {
    const Vec2 place{getWidth() / 2, layout.pictureY};
    addGlow(this, place, layout.glowScale);
    Sprite* diamonds = addAt(this, Sprite::create("diamond" + std::to_string(options.picture) + ".png"), place);
    diamonds->setScale(layout.pictureScale);

    // The strip holds 14 frames in one row; all sparkles share them.
    const auto frames = cutIntoCells("effect_sparkle.png", 14, 1);
    for (const auto& [offset, delay, pause] : SPARKLES) {
        const Size size = diamonds->getContentSize();
        // The sparkles are children of the diamonds, so they are placed in the picture's unscaled
        // size and shrink or grow with it.
        Sprite* sparkle = addAt(diamonds, Sprite::createEmpty(),
                                {size.width * (0.5f + offset.x), size.height * (0.5f + offset.y)}, ANCHOR_CENTER, 1);
        // The delay stands outside the endless repeat, so it is not waited for again. The second
        // sparkle starts after 0.7 seconds and then rests 1.7 seconds between runs.
        sparkle->runAction(action::sequence(
            {action::delay(delay),
             action::repeatForever(action::sequence({action::animate({.frames = frames}), action::delay(pause)}))}));
    }
}

void CashCard::makePercent(int percent, const Layout& layout) {
    NinePatch* badge = NinePatch::create(layout.badgePicture, layout.badge);
    addAt(this, badge, {0, getHeight()}, ANCHOR_TOP_LEFT, 2);
    Label* label = makeLabel("+" + std::to_string(percent) + "%", layout.percentSize, COLOR_YELLOW, SHADOW_LARGE);
    // Leaves 4 free at either end of the badge: 31 for the text on a small card, 56 on a large
    // one.
    fitWidth(label, layout.badge.width - 8);
    addAt(badge, label, centreOf(badge));
}

// The panel is laid out at its full size of 44 by 56 and scaled as a whole. On a small card it
// comes to 26.4 by 33.6, and the places of its children need no change.
void CashCard::makeBonusItem(const CashCardOptions& options, const Layout& layout) {
    NinePatch* panel = NinePatch::create("bonus_bg.png", BONUS, {8, 8, 8, 8});
    panel->setScale(layout.bonusScale);
    addAt(this, panel, {getWidth() - BONUS_MARGIN, getHeight() - BONUS_MARGIN}, ANCHOR_TOP_RIGHT, 2);
    Label* caption = makeLabel(text("0575"), 9, COLOR_CREAM);
    fitWidth(caption, BONUS.width - 4);
    addAt(panel, caption, {BONUS.width / 2, BONUS.height - 9});
    addAt(panel, makeItemIcon(*options.product.bonusItem, true, false), {BONUS.width / 2, 21});
    // A button without a picture covers the whole panel. It lies above the caption and the icon,
    // so a tap anywhere on them reaches onClickItem.
    addAt(panel, makeButton({.size = BONUS, .onClick = options.onClickItem}), centreOf(panel), ANCHOR_CENTER, 1);
}

void CashCard::makeBuyButton(const CashCardOptions& options, const Layout& layout) {
    const float width = getWidth() - 12;
    Node* count = sideBySide(
        {makeLabel(withCommas(options.product.diamonds), layout.countSize, COLOR_GOLD, SHADOW_LARGE, FONT_BOLD),
         makeLabel(text("0577"), layout.countSize, WHITE, SHADOW_LARGE)},
        CAPTION_GAP);
    // The number and its caption are fitted as one row, so both shrink alike when a large amount
    // would pass the card's edges.
    fitWidth(count, width);
    addAt(this, count, {getWidth() / 2, layout.countY}, ANCHOR_CENTER, 1);
    // Kept in the field because the price and the touch state change while the card is on the
    // screen.
    _buy = makeButton({.picture = "button3.png",
                       .size = layout.button,
                       .text = getPriceText(_product),
                       .fontSize = 12,
                       .font = FONT_BOLD,
                       .onClick = options.onClickBuy});
    _buy->setScale(BUTTON_SCALE);
    addAt(this, _buy, {getWidth() / 2, layout.buttonY}, ANCHOR_CENTER, 1);
}

}  // namespace game

/*
 * Asks the player of a fallen hero whether to surrender or to pay diamonds for a revival, and
 * shows a count. build takes the first price from battleData() and lays out the panel; in a
 * challenge only surrender is offered. showCount then renews the count and the price, which
 * onClickCashBtn compares with the hero's diamonds before it calls payForRevival.
 */
#include "battle/hud/RevivalLayer.h"

#include <algorithm>

#include "battle/unit/BattleManager.h"
#include "constants/Colours.h"
#include "core/Texts.h"
#include "engine/render/NinePatch.h"
#include "toolkit/CurrencyIcon.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/ShortMessages.h"

namespace game {
namespace {

constexpr int DIM = 75;
constexpr Size PANEL{225, 150};
constexpr int PANEL_OPACITY = 230;
constexpr Size BUTTON{76, 31};
constexpr float BUTTON_Y = 53;
constexpr float BUTTON_X = 44;  // of two, from the middle
constexpr float WALLET_Y = 84;

// Below the votes, which the player may want to see.
constexpr float ROOM_ABOVE = 83;
constexpr float ROOM_BELOW = 3;

Sprite* makeDiamond(float scale) {
    Sprite* diamond = makeCurrencyIcon(Currency::Diamond);
    diamond->setScale(scale);
    return diamond;
}

// In the middle where it can be, and smaller where the screen is very low.
NinePatch* addPanel(Node* screen) {
    const float top = screen->getHeight() - ROOM_ABOVE;
    // A screen 320 high leaves room from 3 to 237, so the panel keeps its full size. One 220 high
    // leaves 134 for 150, a scale of about 0.89.
    const float scale = std::min(1.0f, (top - ROOM_BELOW) / PANEL.height);
    // At 320 the panel sits in the middle, at 160. At 220 the middle would push it into the votes,
    // so it moves down to 70 and ends 3 above the lower edge.
    const float y = std::min(screen->getHeight() / 2, top - PANEL.height * scale / 2);
    NinePatch* panel = addAt(screen, NinePatch::create("surrender_bg.png", PANEL), {screen->getWidth() / 2, y});
    panel->setScale(scale);
    panel->setOpacity(PANEL_OPACITY);
    return panel;
}

}  // namespace

bool RevivalLayer::init(Options options) {
    // build reads the options, so they must be stored before the screen is built.
    _options = std::move(options);
    return Screen::init();
}

void RevivalLayer::build() {
    // Without a battle the price starts at 0; showCount replaces it.
    _price = battleData() ? battleData()->getRevivalPrice() : 0;
    const bool isChallenge = battleData() && battleData()->isChallenge();
    Node* panel = addPanel(coverScreen(this, DIM));
    const float middle = PANEL.width / 2;
    addAt(panel, makeLabel(text("0150"), 10), {middle, PANEL.height - 10}, ANCHOR_TOP);
    _count = addAt(panel, makeLabel("", 25, WHITE, SHADOW_LARGE, FONT_NUMBER), {middle, PANEL.height - 40});
    Label* message = makeLabel(text(isChallenge ? "0110" : "0033"), 8);
    fitWidth(message, PANEL.width - 20);
    addAt(panel, message, {middle, 10}, ANCHOR_BOTTOM);
    makeButtons(panel, isChallenge);
}

void RevivalLayer::makeButtons(Node* panel, bool isChallenge) {
    // Two buttons stand at 68.5 and 156.5, with 12 between them; a single one stands at 112.5.
    const float middle = PANEL.width / 2;
    addAt(panel,
          makeButton({.picture = "button_19.png",
                      .size = BUTTON,
                      .text = text("0604"),
                      .onClick =
                          [this] {
                              if (_options.onClickSurrender) _options.onClickSurrender();
                          }}),
          {isChallenge ? middle : middle - BUTTON_X, BUTTON_Y});
    // From here on _options.hero is read and must be set. In a challenge neither the revive button
    // nor its price label exists.
    if (isChallenge) return;
    _reviveButton = addAt(panel, makeReviveButton(), {middle + BUTTON_X, BUTTON_Y});
    addAt(panel,
          sideBySide({makeLabel(text("0020"), 10, COLOR_KHAKI), makeDiamond(0.5f),
                      makeLabel(std::to_string(_options.hero->getDiamond()), 10, WHITE, SHADOW_SMALL, FONT_NUMBER)},
                     4),
          {middle, WALLET_Y});
}

RVKControlButton* RevivalLayer::makeReviveButton() {
    RVKControlButton* button =
        makeButton({.picture = "button_18.png", .size = BUTTON, .onClick = [this] { onClickCashBtn(); }});
    addAt(button, makeLabel(text("0024"), 7), {BUTTON.width / 2, BUTTON.height - 4.5f}, ANCHOR_TOP, 1);
    _priceLabel = makeLabel(std::to_string(_price), 8, WHITE, SHADOW_SMALL, FONT_NUMBER);
    // The diamond ends 2 left of the middle and the price starts 2 right of it, so a longer price
    // grows to the right without touching the diamond.
    addAt(button, makeDiamond(0.6f), {BUTTON.width / 2 - 2, 10}, ANCHOR_RIGHT, 1);
    addAt(button, _priceLabel, {BUTTON.width / 2 + 2, 10}, ANCHOR_LEFT, 1);
    return button;
}

void RevivalLayer::showCount(int count, int64_t price) {
    _count->setText(std::to_string(count));
    // There is no price label in a challenge.
    if (_priceLabel) _priceLabel->setText(std::to_string(price));
    // Keeps the check in onClickCashBtn in step with the price on the button.
    _price = price;
}

// Once it is asked for, a second tap must not buy it again.
void RevivalLayer::onClickCashBtn() {
    // Exactly as many diamonds as the price are enough.
    if (_options.hero->getDiamond() < _price) {
        showError(text("0142"));
        return;
    }
    // The button is disabled only when payForRevival returns true; after a false the player can
    // try again.
    if (_options.payForRevival && _options.payForRevival()) _reviveButton->setEnabled(false);
}

}  // namespace game

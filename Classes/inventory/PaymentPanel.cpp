/*
 * Shows a panel of payment choices, each a button with a picture, a few lines and, where it has a
 * currency, a price. The choices are handed over on creation and laid out from top to bottom in
 * build, in the order given. The panel does not judge a choice itself: a press runs the callback
 * that came with it, even if it is drawn as closed, and only the close button here removes the
 * panel.
 */
#include "inventory/PaymentPanel.h"

#include "constants/Colours.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/render/NinePatch.h"
#include "engine/render/Sprite.h"
#include "lib/Numbers.h"
#include "model/Player.h"
#include "toolkit/CurrencyIcon.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/Popup.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

constexpr Size PANEL{182.5f, 265};
constexpr Size CHOICE{PANEL.width - 20, 74};
// In parts of the panel's height, counted from the bottom to the middle of a choice. Two choices
// stand at 0.69 and 0.38, above the close button; a third would come to 0.07, below that button's
// middle.
constexpr float FIRST_Y = 0.69f;
constexpr float STEP_Y = 0.31f;
constexpr float CLOSE_Y = 0.155f;
constexpr float PICTURE_X = 0.21f;
constexpr float TEXT_X = 0.66f;
constexpr float TEXT_WIDTH = 100;

Node* makePricePlate(Currency currency, int64_t price) {
    // Where findAmount has no amount, the price stands in for it, so the comparison fails and the
    // price stays white.
    const bool isTooMuch = player().findAmount(currency).value_or(price) < price;
    NinePatch* plate = NinePatch::create("cash_bg2.png", {90, 16});
    Sprite* icon = makeCurrencyIcon(currency);
    icon->setScale(0.7f);
    addAt(plate,
          sideBySide(
              {icon, makeLabel(withCommas(price), 10, isTooMuch ? COLOR_CORAL : WHITE, SHADOW_SMALL, FONT_NUMBER)}, 5),
          centreOf(plate));
    return plate;
}

}  // namespace

bool PaymentPanel::init(const std::string& title, std::vector<Payment> payments) {
    _title = title;
    _payments = std::move(payments);
    setContentSize(PANEL);
    return Screen::init();
}

void PaymentPanel::build() {
    NinePatch* panel = addAt(this, NinePatch::create("popup1.png", PANEL), {}, ANCHOR_BOTTOM_LEFT);
    addTitleStrip(panel, _title);
    float y = FIRST_Y;
    for (const Payment& payment : _payments) {
        addPayment(payment, PANEL.height * y);
        y -= STEP_Y;
    }
    RVKControlButton* close = makeButton(
        {.picture = "button0.png", .size = {69, 27}, .text = text("0198"), .fontSize = 10, .onClick = [this] {
             removeFromParent();
         }});
    addAt(panel, close, {PANEL.width / 2, PANEL.height * CLOSE_Y});
    takeBackKey(close);
}

void PaymentPanel::addPayment(const Payment& payment, float y) {
    RVKControlButton* choice = makeButton({.picture = "list_bg.png", .size = CHOICE, .onClick = payment.onChoose});
    const Vec2 place{CHOICE.width * PICTURE_X, CHOICE.height / 2};
    Sprite* light = addAt(choice, Sprite::create("bg_light.png"), place);
    light->setScale(0.7f);
    light->setOpacity(127);
    light->runAction(action::repeatForever(action::rotateBy(25, 180)));
    addAt(choice, Sprite::create(payment.picture), place);

    std::vector<Node*> note{makeLabel(payment.note, 8)};
    if (!payment.chance.empty()) note.push_back(makeLabel(payment.chance, 10, COLOR_YELLOW, SHADOW_SMALL, FONT_NUMBER));
    std::vector<Node*> lines{makeLabel(payment.title, 10), sideBySide(note, 4)};
    if (payment.currency != Currency::None) lines.push_back(makePricePlate(payment.currency, payment.price));
    // Two lines start lower than three, to stay near the middle. With a height of 74, three lie at
    // 57.5, 39 and 20.5, and two at about 48.6 and 30.1.
    float lineY = CHOICE.height * (payment.currency == Currency::None ? 0.63f : 0.75f) + 2;
    for (Node* line : lines) {
        fitWidth(line, TEXT_WIDTH);
        addAt(choice, line, {CHOICE.width * TEXT_X, lineY});
        lineY -= CHOICE.height / 4;
    }
    // The cover only darkens the choice. The button is not disabled, so its onChoose can still
    // explain the refusal.
    if (payment.isClosed) {
        NinePatch* cover = NinePatch::create("list_bg_2.png", {CHOICE.width + 1, CHOICE.height + 1});
        cover->setColor(BLACK);
        cover->setOpacity(127);
        addAt(choice, cover, centreOf(choice), ANCHOR_CENTER, 1);
    }
    addAt(this, choice, {PANEL.width / 2, y}, ANCHOR_CENTER, 1);
}

}  // namespace game

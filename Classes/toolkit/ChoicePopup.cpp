/*
 * Shows a question with a free answer and one paid in diamonds, each a large button with its own
 * hint and price. The options are stored first, then the base class gets the asker and the closing
 * callback, and building the popup hands each answer's callback to its button. A click goes
 * through `close`, which receives that callback.
 */
#include "toolkit/ChoicePopup.h"

#include "constants/Colours.h"
#include "core/Screens.h"
#include "core/Texts.h"
#include "toolkit/CurrencyIcon.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

constexpr Size CHOICE{125, 90};

}  // namespace

bool ChoicePopup::init(ChoiceOptions options) {
    _options = std::move(options);
    // `std::exchange` moves both out and leaves null behind, so the stored options keep no second
    // hold on the asker.
    return MessagePopup::init(std::exchange(_options.asker, nullptr), std::exchange(_options.onClose, nullptr));
}

void ChoicePopup::build() {
    makeBox({.size = {271, 148},
             .message = _options.question,
             .above = 19,
             .below = 117,
             .fontSize = 9,
             .hasButtons = false,
             .picture = "popup4.png"});
    addTitleStrip(getPanel(), text("0077"));
    const Label* question = getMessage();
    Label* hint = makeLabel(text("0078"), 8, COLOR_PALE_SILVER);
    fitWidth(hint, question->getWidth());
    // Measured down from the box's top: the message's centre, half its height, then a gap of 10. A
    // centre at 28 and a height of 20 give 48.
    addBelowTop(hint, getBoxTop() - question->getPositionY() + question->getHeight() / 2 + 10, 30);

    addCloseButton();
    // The callbacks are moved out of the options here and below, so the popup can be built only
    // once.
    RVKControlButton* free =
        addChoice(-1, _options.freeLabel, "0079", makeLabel("FREE!", 11, WHITE, SHADOW_MEDIUM, FONT_NUMBER),
                  std::move(_options.onFree));
    free->setTag(BUTTON_1);
    // The back key chooses the free answer, never the paid one.
    takeBackKey(free);
    Sprite* icon = makeCurrencyIcon(Currency::Diamond);
    icon->setScale(0.8f);
    Label* price = makeLabel(std::to_string(_options.price), 11, WHITE, SHADOW_MEDIUM, FONT_NUMBER);
    addChoice(1, _options.paidLabel, "0080", sideBySide({icon, price}, 2), std::move(_options.onPaid))
        ->setTag(BUTTON_2);

    // Without a root screen there is no wallet to refresh.
    if (Screen* root = screens().getRoot()) root->refreshWallet();
}

RVKControlButton* ChoicePopup::addChoice(float side, const std::string& label, const char* hintKey, Node* price,
                                         std::function<void()> onClick) {
    RVKControlButton* button = makeButton({.picture = "list_bg.png",
                                           .size = CHOICE,
                                           .text = label,
                                           .fontSize = 11,
                                           .shadow = SHADOW_LARGE,
                                           .onClick = [this, onClick = std::move(onClick)] { close(onClick); }});
    button->setTitleOffset({0, 24});
    // `side` is -1 for left and 1 for right. The centres lie 62.5 + 5 = 67.5 from the middle, so
    // the buttons stand 10 apart.
    const Vec2 place{getCentreX() + side * (CHOICE.width / 2 + 5), 20 + CHOICE.height / 2};
    addAt(getPanel(), button, place, ANCHOR_CENTER, 40);

    const Vec2 centre = centreOf(button);
    Sprite* light = addAt(button, Sprite::create("bg_light.png"), centre, ANCHOR_CENTER, 40);
    light->setOpacity(90);
    light->setScale(0.95f);
    Label* hint = makeLabel(text(hintKey), 8, COLOR_NEAR_BLACK, {});
    fitWidth(hint, CHOICE.width - 10);
    addAt(button, hint, centre + Vec2{0, 8}, ANCHOR_CENTER, 41);
    // The dark strip and the price share this point, 14 below the centre, with the price one layer
    // higher.
    const Vec2 low = centre - Vec2{0, 14};
    NinePatch* box = addAt(button, NinePatch::create("box_general.png", {90, 15}), low, ANCHOR_CENTER, 41);
    box->setColor(BLACK);
    box->setOpacity(80);
    addAt(button, price, low, ANCHOR_CENTER, 42);
    return button;
}

}  // namespace game

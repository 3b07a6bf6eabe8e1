/*
 * Builds price tags and price buttons, and decides whether the player can pay. makePriceButton
 * puts a tag behind the button's text and wraps the handler so that each press goes through
 * refusesWithout first; makePriceChoice joins two such buttons, one for gold and one for diamonds.
 * The balance is read at the press and not when the button is built, so a button that stays on
 * screen follows what the player owns by then.
 */
#include "toolkit/Price.h"

#include <utility>

#include "constants/Fonts.h"
#include "core/Texts.h"
#include "engine/render/Sprite.h"
#include "engine/text/BitmapLabel.h"
#include "lib/Numbers.h"
#include "model/Player.h"
#include "toolkit/Alert.h"
#include "toolkit/CurrencyIcon.h"
#include "toolkit/Layout.h"
#include "toolkit/ShortMessages.h"

namespace game {

Node* makePriceTag(Currency currency, int64_t amount) {
    Sprite* icon = makeCurrencyIcon(currency == Currency::None ? Currency::Gold : currency);
    icon->setScale(0.7f);
    // Zero and negative amounts show as "-".
    return sideBySide(
        {icon, BitmapLabel::create({.text = amount > 0 ? withCommas(amount) : "-", .font = BM_FONT_PRICE})}, 3);
}

RVKControlButton* makePriceButton(ButtonOptions options, Currency currency, int64_t amount) {
    std::vector<Node*> parts;
    // The text is taken out of the options here. Left in, makeButton would also draw it as a title
    // under the caption row.
    if (!options.text.empty())
        parts.push_back(makeLabel(std::exchange(options.text, {}), options.fontSize, options.textColor, options.shadow,
                                  options.font));
    parts.push_back(makePriceTag(currency, amount));

    options.onClick = [onClick = std::move(options.onClick), currency, amount](const RefPtr<Control>& button) {
        // A button without a handler shows no refusal either, since the handler is tested first.
        if (onClick && !refusesWithout(currency, amount)) onClick(button);
    };
    RVKControlButton* button = makeButton(std::move(options));
    addCaptionRow(button, parts, 4);
    return button;
}

Node* makePriceChoice(const ButtonOptions& look, int64_t gold, int64_t diamonds,
                      const std::function<void(Currency currency, const RefPtr<Control>& button)>& onChoose) {
    const auto makeChoice = [&](Currency currency, int64_t amount) {
        ButtonOptions options = look;
        // The handler outlives this call, so it keeps copies of onChoose and the currency.
        options.onClick = [onChoose, currency](const RefPtr<Control>& button) { onChoose(currency, button); };
        return makePriceButton(std::move(options), currency, amount);
    };
    return sideBySide({makeChoice(Currency::Gold, gold), makeChoice(Currency::Diamond, diamonds)}, 6);
}

bool refusesWithout(Currency currency, int64_t amount) {
    // Owning exactly the price is enough: 100 gold pays for 100, 99 doesn't.
    if (currency == Currency::Gold && player().getGold() < amount) {
        showError(text("0144"));
        return true;
    }
    if (currency == Currency::Diamond && player().getDiamond() < amount) {
        showNotEnoughDiamonds();
        return true;
    }
    return false;
}

}  // namespace game

/*
 * Draws a currency's icon and the player's amount of it on a small box. The diamond box is a
 * button with a plus sign that opens the shop, while other currencies get the same background
 * without a click handler. init() builds the parts and refresh() fills in the number.
 */
#include "toolkit/WalletBox.h"

#include "core/Doors.h"
#include "engine/render/Sprite.h"
#include "engine/text/BitmapLabel.h"
#include "lib/Numbers.h"
#include "model/Player.h"
#include "toolkit/CurrencyIcon.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

constexpr Size BOX{88, 20};
constexpr float ICON_X = 0.07f;  // in parts of the width
constexpr float PLUS_MARGIN = 5;

void openShop() {
    // The door may be unset, and then the click does nothing.
    if (doors().walletShop) doors().walletShop();
}

}  // namespace

bool WalletBox::init(Currency currency) {
    _currency = currency;
    const bool isDiamond = currency == Currency::Diamond;
    setContentSize(BOX);
    _button = isDiamond ? makeButton({.picture = "cash_bg.png", .size = BOX, .onClick = openShop})
                        : RVKControlButton::create("cash_bg.png", BOX);
    addAt(this, _button, centreOf(this));

    addAt(_button, makeCurrencyIcon(currency), {BOX.width * ICON_X, BOX.height / 2}, ANCHOR_CENTER, 1);
    if (isDiamond)
        addAt(_button, Sprite::create("cash_plus.png"), {BOX.width - PLUS_MARGIN, BOX.height / 2}, ANCHOR_RIGHT, 10);
    _amount = addAt(_button, BitmapLabel::create({.font = BM_FONT_PRICE}), centreOf(_button), ANCHOR_CENTER, 1);
    // Has to come after the label is made, because refresh() writes into it.
    refresh();
    return true;
}

void WalletBox::refresh() {
    // A currency for which the player has no entry shows as 0.
    _amount->setText(withCommas(player().findAmount(_currency).value_or(0)));
}

}  // namespace game

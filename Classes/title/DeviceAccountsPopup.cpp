/*
 * Shows the server's reason in the head of a message box and the device's accounts in the box
 * below, with a single button to close it.
 */
#include "title/DeviceAccountsPopup.h"

#include <algorithm>

#include "constants/Colours.h"
#include "core/Texts.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr float WIDTH = 196;
constexpr float MARGIN = 8;
constexpr float HEADING = 22;
constexpr float FONT_SIZE = 10;

}  // namespace

bool DeviceAccountsPopup::init(const std::string& reason, const std::string& accounts, std::function<void()> onClose) {
    _reason = reason;
    _accounts = accounts;
    // build() reads both texts, so they are stored before the base class is set up.
    return MessagePopup::init(nullptr, std::move(onClose));
}

void DeviceAccountsPopup::build() {
    Label* accounts = makeLabel(_accounts, FONT_SIZE);
    Label* reason = Label::create(
        {.text = _reason, .size = FONT_SIZE, .color = COLOR_CORAL, .box = {WIDTH - 20, 0}, .shadow = SHADOW_SMALL});
    // The box grows with the list but never falls below 40: a list 20 high needs 36 and gets 40,
    // one 60 high gets 76.
    const float height = std::max(40.0f, accounts->getHeight() + 2 * MARGIN);
    makeBox({.size = {WIDTH, height}, .head = reason->getHeight() + HEADING});
    addBelowTop(reason, -HEADING - reason->getHeight() / 2);
    addBelowTop(makeLabel(text("0081"), FONT_SIZE, COLOR_GOLD), -7.5f);
    fitWidth(accounts, WIDTH - 10);
    addBelowTop(accounts, height / 2);
    addOnlyButton({});
}

}  // namespace game

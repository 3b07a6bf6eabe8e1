/*
 * Builds a panel of message buttons that slides in from the left and reports the tapped symbol
 * through onClickSymbol. init builds the panel in its closed place with all buttons disabled. Each
 * toggle turns _isOn round, sends the panel to the matching end and enables the buttons once it
 * has arrived open.
 */
#include "battle/hud/BattleSymbolLayer.h"

#include <algorithm>

#include "battle/hud/Symbol.h"
#include "engine/action/Action.h"
#include "engine/render/Sprite.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

// From the lowest button up.
constexpr const char* SYMBOLS[] = {"okay", "ready", "sorry", "thanks", "join", "help", "stepBack", "go"};
constexpr Size BUTTON{73, 20};
constexpr float FIRST_BUTTON = 15;
constexpr float GAP = 1;
// Of its left edge, which stays outside.
constexpr float HIDDEN = 12;
constexpr float SLIDE_TIME = 0.2f;

}  // namespace

bool BattleSymbolLayer::init(Options options) {
    _options = std::move(options);
    makePanel();
    return Layer::init();
}

void BattleSymbolLayer::makePanel() {
    _panel = Sprite::create("message_bg.png");
    // A low screen has less room below.
    _panel->setScale(std::min(1.0f, _options.room / _panel->getHeight()));
    // Must be read after scaling: the bounding box has the size on the screen, which puts the
    // panel's top at the origin and its right edge there too while closed.
    const Size size = _panel->getBoundingBox().size;
    addAt(this, _panel, {-size.width, -size.height}, ANCHOR_BOTTOM_LEFT);
    // A touch between two buttons must not reach a potion or the ground below.
    addAt(_panel, Button::create({}, _panel->getContentSize()), centreOf(_panel), ANCHOR_CENTER, -1);
    // Button middles, from the bottom: 25, 46, 67 and so on up to 172 for the eighth, in the
    // panel's own unscaled units.
    float y = FIRST_BUTTON + BUTTON.height / 2;
    for (const char* symbol : SYMBOLS) {
        RVKControlButton* button = makeButton({.picture = "btn_message.png",
                                               .size = BUTTON,
                                               .text = getSymbolText(symbol, false),
                                               .textColor = BLACK,
                                               .shadow = {},
                                               .onClick = [this, symbol] { _options.onClickSymbol(symbol); }});
        // The panel starts closed; toggle enables them.
        button->setEnabled(false);
        addAt(_panel, button, {_panel->getWidth() / 2 - 2, y});
        _buttons.push_back(button);
        y += BUTTON.height + GAP;
    }
}

void BattleSymbolLayer::toggle() {
    _isOn = !_isOn;
    // Drops a slide that is still under way, together with its final call, so that two moves don't
    // pull at the panel.
    _panel->stopAllActions();
    setButtonsEnabled(false);
    const float open = -HIDDEN * _panel->getScale();
    const float closed = -_panel->getBoundingBox().size.width;
    const float end = _isOn ? open : closed;
    // Keeps the speed equal when the panel is turned back halfway. If it is 100 wide and unscaled,
    // open is -12 and closed -100; from -56 there are 44 of 88 units to go, which takes 0.1
    // seconds.
    const float seconds = std::abs(_panel->getPositionX() - end) / (open - closed) * SLIDE_TIME;
    _panel->runAction(action::sequence(
        {action::moveTo(seconds, {end, _panel->getPositionY()}), action::call([this] { setButtonsEnabled(_isOn); })}));
}

void BattleSymbolLayer::setButtonsEnabled(bool enabled) {
    for (RVKControlButton* button : _buttons) button->setEnabled(enabled);
}

}  // namespace game

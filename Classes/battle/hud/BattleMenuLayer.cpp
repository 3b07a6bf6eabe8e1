/*
 * A menu that waits above the screen's edge, drops into view as soon as it is built, and slides
 * back when closed. Its switches write straight to the stored settings, and what else has to
 * happen is left to the callbacks in the options. Every way of closing goes through close and
 * slide, so the resume callback runs once the menu is up again, also after an accepted surrender.
 */
#include "battle/hud/BattleMenuLayer.h"

#include <cmath>

#include "battle/model/BattleSettings.h"
#include "battle/unit/BattleManager.h"
#include "core/SoundManager.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/render/Sprite.h"
#include "engine/storage/Settings.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/ShortMessages.h"

namespace game {
namespace {

constexpr float DROP = 130;
constexpr float DROP_SECONDS = 0.2f;
constexpr Size BUTTON{95.5f, 24.5f};
constexpr const char* HANDLE = "btn_menu3.png";
constexpr const char* SWITCH_BUTTON = "button_20.png";

// A setting that was never stored counts as on.
bool isSwitchedOn(const char* setting) {
    return Settings::getInstance()->getBool(setting, true);
}

// Stores the opposite value at once and returns it, so the caller can show it without reading
// again.
bool flip(const char* setting) {
    const bool on = !isSwitchedOn(setting);
    Settings::getInstance()->setBool(setting, on);
    Settings::getInstance()->flush();
    return on;
}

// The first battle shows everything, and has to be fought.
bool refusesInTutorial() {
    if (!battleData() || !battleData()->isTutorial()) return false;
    showError(text("0582"));
    return true;
}

}  // namespace

bool BattleMenuLayer::init(Options options) {
    _options = std::move(options);
    return Screen::init();
}

void BattleMenuLayer::build() {
    takeBackKey(this);
    // Taken before the first slide moves the layer; both goals of slide are measured from it.
    _rest = getPosition();
    makeBox();
    // Hangs below the box and pulls it up again.
    addChild(makeHandle([this] {
        SoundManager::playSound(CHANNEL_EFFECT, SOUND_BUTTON);
        close();
    }));
    // _isOpen is still false here, so this first call opens the menu.
    slide();
}

void BattleMenuLayer::makeBox() {
    // The box stands on the layer's origin, reaching 4 below it, so nearly all of it stays above
    // the edge until the layer drops by 130.
    _box = addAt(this, Sprite::create("box_menu.png"), {0, -4}, ANCHOR_BOTTOM);
    const float middle = _box->getWidth() / 2;
    addAt(
        _box,
        makeButton({.picture = "button_18.png", .size = BUTTON, .text = text("0615"), .onClick = [this] { close(); }}),
        {middle, 22});
    addAt(_box,
          makeButton(
              {.picture = "button_19.png", .size = BUTTON, .text = text("0604"), .onClick = [this] { surrender(); }}),
          {middle, 58});

    const bool isArena = battleData() && battleData()->isArena();
    _aggro = addSwitch(87, "0603", 7, [this] { updateAggro(); });
    // In an arena the lamp says "OFF" whatever is stored, and the stored value is left alone.
    _aggro.set(!isArena && isSwitchedOn(SETTING_AGGRO));
    _location = addSwitch(116, "0594", 9, [this] { updateLocation(); });
    _location.set(isSwitchedOn(SETTING_INDICATORS));
    if (!isArena) return;
    // Nobody is hated there; the cover takes the touches, too.
    RVKControlButton* cover = RVKControlButton::create(SWITCH_BUTTON, BUTTON);
    cover->setColor(BLACK);
    cover->setOpacity(100);
    cover->setZoomOnTouch(false);
    addAt(_box, cover, {middle, 87});
}

BattleMenuLayer::Switch BattleMenuLayer::addSwitch(float y, const char* textKey, float fontSize,
                                                   std::function<void()> onClick) {
    RVKControlButton* button = RVKControlButton::create(SWITCH_BUTTON, BUTTON);
    button->onClick([onClick = std::move(onClick)] {
        // Asked before anything changes: a refused click neither flips the setting nor plays the
        // sound.
        if (refusesInTutorial()) return;
        onClick();
        SoundManager::playSound(CHANNEL_EFFECT, "fx_button03.mp3");
    });
    addAt(_box, button, {_box->getWidth() / 2, y});
    Label* label = addAt(button, makeLabel(text(textKey), fontSize, WHITE, SHADOW_MEDIUM),
                         {BUTTON.width * 0.32f, BUTTON.height / 2}, ANCHOR_CENTER, 1);
    fitWidth(label, BUTTON.width * 0.54f);
    Sprite* lamp =
        addAt(button, Sprite::create("menu_on.png"), {BUTTON.width * 0.77f, BUTTON.height / 2}, ANCHOR_CENTER, 1);
    return {lamp, addAt(lamp, makeLabel("", 8), centreOf(lamp))};
}

// Changes the look only; flip is what changes the setting.
void BattleMenuLayer::Switch::set(bool on) const {
    lamp->setPicture(on ? "menu_on.png" : "menu_off.png");
    label->setText(on ? "ON" : "OFF");
}

RVKControlButton* BattleMenuLayer::makeHandle(std::function<void()> onClick) {
    RVKControlButton* handle = makePictureButton(findPicture(HANDLE), std::move(onClick));
    handle->setAnchorPoint(ANCHOR_TOP);
    return handle;
}

// --- Opening and closing ---

void BattleMenuLayer::slide() {
    _isOpen = !_isOpen;
    const Vec2 goal = _isOpen ? _rest - Vec2{0, DROP} : _rest;
    // The time follows the distance, so the speed stays the same when the menu is turned back
    // midway: 65 of 130 takes 0.1 seconds.
    const float way = std::abs(getPositionY() - goal.y);
    // Closing may begin while the opening move still runs, and the two would pull the layer in
    // different directions.
    stopAllActions();
    runAction(
        action::sequence({action::moveTo(way / DROP * DROP_SECONDS, goal), _isOpen ? nullptr : action::call([this] {
                              if (_options.onClickResume) _options.onClickResume();
                          })}));
}

// Does nothing while the menu is already on its way up, so a second touch or the back key can't
// restart the slide and delay the resume callback.
void BattleMenuLayer::close() {
    if (_isOpen) slide();
}

void BattleMenuLayer::onTouchEnded(Touch* touch) {
    if (!_box->containsStagePoint(touch->getLocation())) close();
}

void BattleMenuLayer::onBackKey() {
    close();
}

// --- What it offers ---

void BattleMenuLayer::surrender() {
    if (refusesInTutorial()) return;
    // The menu stays open if the callback is not set or returns false.
    if (_options.onClickSurrender && _options.onClickSurrender()) close();
}

void BattleMenuLayer::updateAggro() {
    // The setting is written before the callback runs, so whoever reads it there gets the new
    // value.
    _aggro.set(flip(SETTING_AGGRO));
    if (_options.onSwitchAggro) _options.onSwitchAggro();
}

void BattleMenuLayer::updateLocation() {
    _location.set(flip(SETTING_INDICATORS));
}

}  // namespace game

/*
 * Gives the game's buttons their zoom, click sound, captions and a guard against double clicks.
 * The guard rests on _lastClickTime: press sets it, onTouchBegan clears it once enough time has
 * passed, and acceptsClick asks whether it is 0. The free functions assemble finished buttons on
 * top of that.
 */
#include "toolkit/RVKControlButton.h"

#include "core/SoundManager.h"
#include "engine/base/Clock.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr float ZOOM = 1.05f;
constexpr float ZOOM_SECONDS = 0.05f;
constexpr float TEXT_MARGIN = 4;
constexpr int64_t REPEAT_GUARD = 300;  // milliseconds

}  // namespace

RVKControlButton* RVKControlButton::create(const std::string& picture, Size size) {
    return make<RVKControlButton>(picture, size);
}

bool RVKControlButton::init(const std::string& picture, Size size) {
    if (!Button::init(picture, size)) return false;
    setZoom(ZOOM, ZOOM_SECONDS);
    return true;
}

bool RVKControlButton::onTouchBegan(Touch* touch) {
    // A clock that was set back must not leave the button dead.
    const int64_t sinceLast = Clock::getMilliseconds() - _lastClickTime;
    // Decided when the touch begins, not when it ends. After a click at 1000, a touch at 1200
    // leaves the time set and is no click even if released at 5000; one at 1400 clears it.
    if (sinceLast > REPEAT_GUARD || sinceLast < 0) _lastClickTime = 0;
    return Button::onTouchBegan(touch);
}

void RVKControlButton::press() {
    // Keeps the button alive in case the click removes it, as the time is still written
    // afterwards.
    const RefPtr<RVKControlButton> alive(this);
    Button::press();
    // Taken after Button::press has returned, so time spent in there doesn't use up the guard.
    _lastClickTime = Clock::getMilliseconds();
}

RVKControlButton* makeButton(ButtonOptions options) {
    RVKControlButton* button = RVKControlButton::create(options.picture, options.size);
    button->setTag(options.tag);
    if (!options.text.empty()) {
        button->setTitle(options.text, options.font, options.fontSize);
        button->setTitleColor(ControlState::Normal, options.textColor);
        button->getTitleLabel()->setShadow(options.shadow);
        // A button without a given width has nothing to fit the title into. One 69 wide leaves 61
        // for it.
        if (options.size.width > 0) fitWidth(button->getTitleLabel(), options.size.width - 2 * TEXT_MARGIN);
    }
    button->onClick([onClick = std::move(options.onClick)](const RefPtr<Control>& pressed) {
        // Sounds even when there is no handler, or when the handler then refuses.
        SoundManager::playSound(CHANNEL_EFFECT, SOUND_BUTTON);
        if (onClick) onClick(pressed);
    });
    return button;
}

RVKControlButton* makePictureButton(SpriteFrame* picture, std::function<void()> onClick) {
    constexpr int HELD_OPACITY = 200;
    RVKControlButton* button = RVKControlButton::create();
    // Each state gets a picture of its own, because the opacity below must change the held one
    // alone.
    for (const ControlState state : {ControlState::Normal, ControlState::Highlighted})
        button->setPicture(state, NinePatch::create(picture));
    button->getPicture(ControlState::Highlighted)->setOpacity(HELD_OPACITY);
    button->setZoomOnTouch(false);
    button->onClick(std::move(onClick));
    return button;
}

void addCaptionRow(RVKControlButton* button, const std::vector<Node*>& parts, float gap) {
    Node* row = addAt(button, sideBySide(parts, gap), centreOf(button), ANCHOR_CENTER, 1);
    // The row is shrunk as one node, so its parts keep their proportions.
    fitWidth(row, button->getWidth() - 2 * TEXT_MARGIN);
}

}  // namespace game

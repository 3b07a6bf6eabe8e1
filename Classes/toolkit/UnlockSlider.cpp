/*
 * Builds a slider whose thumb is a padlock. Each layout() derives the lock state from the slider's
 * value, which runs from 0 to 100, and a change of state plays the padlock's frames. When the
 * touch ends, onTouchEnded() reads that state: a closed padlock goes back to 0, an open one snaps
 * to 100 and the callback runs.
 */
#include "toolkit/UnlockSlider.h"

#include "engine/action/Action.h"
#include "engine/render/Sprite.h"

namespace game {
namespace {

constexpr float OPENS_AT = 85;
constexpr float END = 100;
constexpr float THUMB_SCALE = 0.73f;
constexpr float FRAME_SECONDS = 0.05f;
constexpr int LOCK_ACTION = 85;

}  // namespace

UnlockSlider* UnlockSlider::create(std::function<void()> onUnlock) {
    return make<UnlockSlider>(std::move(onUnlock));
}

bool UnlockSlider::init(std::function<void()> onUnlock) {
    _onUnlock = std::move(onUnlock);
    _lockFrames = cutIntoCells("lock.png", 3, 1);
    Sprite* thumb = Sprite::create(_lockFrames.front());
    thumb->setScale(THUMB_SCALE);
    if (!Slider::init(Sprite::create("slider_bg.png"), Sprite::create("slider_bar.png"), thumb)) return false;
    _background->setVisible(false);
    _progress->setVisible(false);
    setRange(0, END);
    return true;
}

void UnlockSlider::layout() {
    Slider::layout();
    setLocked(getValue() < OPENS_AT);
}

void UnlockSlider::setLocked(bool locked) {
    // Layouts that change nothing must not start the animation again.
    if (locked == _locked) return;
    _locked = locked;
    std::vector<RefPtr<SpriteFrame>> frames = _lockFrames;
    // The frames are kept from closed to open, so closing plays a reversed copy.
    if (locked) frames = {frames.rbegin(), frames.rend()};
    getThumb()->stopActionByTag(LOCK_ACTION);
    getThumb()->runAction(action::animate({.frames = std::move(frames), .delayPerFrame = FRAME_SECONDS}), LOCK_ACTION);
}

void UnlockSlider::reset() {
    setValue(0);
}

bool UnlockSlider::isTouchable(Vec2 stagePoint) const {
    // Only the padlock itself can be grabbed, so a tap further along the bar can't move it there.
    return Slider::isTouchable(stagePoint) && getThumb()->containsStagePoint(stagePoint);
}

bool UnlockSlider::onTouchBegan(Touch* touch) {
    if (!isTouchable(touch->getLocation())) return false;
    setHighlighted(true);
    return true;
}

void UnlockSlider::onTouchEnded(Touch* touch) {
    // The callback may drop the slider, so this reference keeps it alive until the method returns.
    const RefPtr<UnlockSlider> alive = this;
    Slider::onTouchEnded(touch);
    if (isLocked()) {
        reset();
        return;
    }
    setValue(END);
    if (_onUnlock) _onUnlock();
}

void UnlockSlider::onTouchCancelled(Touch* touch) {
    Slider::onTouchCancelled(touch);
    reset();
}

}  // namespace game

#include "engine/control/Slider.h"

#include <algorithm>

#include "engine/base/Director.h"
#include "engine/base/Log.h"
#include "engine/render/Sprite.h"
#include "engine/scene/TouchDispatcher.h"

namespace engine {

Slider::Slider() = default;
Slider::~Slider() = default;

bool Slider::init(Sprite* background, Sprite* progress, Sprite* thumb) {
    if (!background || !progress || !thumb) {
        LOG_ERROR("Slider: a picture is missing");
        return false;
    }
    _background = background;
    _progress = progress;
    _thumb = thumb;
    _wholeProgress = progress->getFrame();
    setContentSize({background->getWidth(), std::max(background->getHeight(), thumb->getHeight())});
    const float middle = getHeight() / 2;
    background->setPosition(getWidth() / 2, middle);
    progress->setAnchorPoint({0, 0.5f});
    progress->setPosition((getWidth() - progress->getWidth()) / 2, middle);
    thumb->setPosition(0, middle);
    for (Sprite* part : {background, progress, thumb}) addChild(part);
    layout();
    return Control::init();
}

void Slider::setRange(float minimum, float maximum) {
    _minimum = minimum;
    _maximum = std::max(minimum, maximum);
    setValue(_value);
    layout();
}

void Slider::setValue(float value) {
    value = std::clamp(value, _minimum, _maximum);
    if (value == _value) return;
    _value = value;
    layout();
    sendEvent(ControlEvent::ValueChanged);
}

void Slider::layout() {
    const float range = _maximum - _minimum;
    const float part = range > 0 ? (_value - _minimum) / range : 0;
    _thumb->setPositionX(getWidth() * part);
    // A picture without a frame has nothing to cut.
    if (!_wholeProgress) return;
    const Size whole = _wholeProgress->getSize();
    _progress->setFrame(_wholeProgress->getPart({0, 0, whole.width * part, whole.height}));
}

float Slider::valueAt(Vec2 stagePoint) const {
    const float x = std::clamp(convertToNodeSpace(stagePoint).x, 0.0f, getWidth());
    return getWidth() > 0 ? _minimum + (_maximum - _minimum) * x / getWidth() : _minimum;
}

void Slider::setEnabled(bool enabled) {
    Control::setEnabled(enabled);
    if (!enabled) setHighlighted(false);
}

bool Slider::isTouchable(Vec2 stagePoint) const {
    // At either end half of the thumb stands out.
    return Control::isTouchable(stagePoint) || (isEnabled() && isVisible() && _thumb->containsStagePoint(stagePoint));
}

bool Slider::onTouchBegan(Touch* touch) {
    if (!isTouchable(touch->getLocation())) return false;
    setHighlighted(true);
    setValue(valueAt(touch->getLocation()));
    return true;
}

void Slider::onTouchMoved(Touch* touch) {
    if (!isEnabled()) return;
    // A list around the slider stays where it is.
    Director::getInstance()->getTouchDispatcher().takeOver(touch, this);
    setValue(valueAt(touch->getLocation()));
}

void Slider::onTouchEnded(Touch* touch) {
    if (isEnabled()) setValue(valueAt(touch->getLocation()));
    setHighlighted(false);
}

void Slider::onTouchCancelled(Touch*) {
    setHighlighted(false);
}

}  // namespace engine

#include "toolkit/LoadingLayer.h"

#include <algorithm>

#include "engine/base/Director.h"
#include "toolkit/Labels.h"

namespace game {
namespace {

constexpr Color4B DIM{0, 0, 0, 150};

}  // namespace

LoadingLayer* LoadingLayer::create() {
    return make<LoadingLayer>();
}

void LoadingLayer::setTimeout(int seconds) {
    _timeoutSeconds = std::max(1, seconds);
}

void LoadingLayer::showLabel(const std::string& text) {
    const Size size = Director::getInstance()->getVisibleSize();
    ColorLayer* dim = ColorLayer::create(DIM, size);
    dim->setPosition(Director::getInstance()->getVisibleOrigin());
    addChild(dim);

    Label* label = makeLabel(text, 11, WHITE, {}, FONT_BOLD);
    label->setPosition(size.width / 2, size.height / 2);
    dim->addChild(label);

    if (_timeoutSeconds < 0) return;
    scheduleOnce("timeout", static_cast<float>(_timeoutSeconds), [this](float) {
        if (delegate) delegate->timeout(this);
    });
}

void LoadingLayer::onEnter() {
    Layer::onEnter();
    setTouchMode(TouchMode::OneByOne);
    setSwallowsTouches(true);
    setTouchEnabled(true);
}

}  // namespace game

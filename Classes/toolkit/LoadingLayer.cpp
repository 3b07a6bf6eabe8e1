#include "toolkit/LoadingLayer.h"

#include <algorithm>

#include "toolkit/Labels.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr int DIM = 150;

}  // namespace

void LoadingLayer::setTimeout(int seconds) {
    _timeoutSeconds = std::max(1, seconds);
}

void LoadingLayer::showLabel(const std::string& text) {
    Node* cover = coverScreen(this, DIM);
    addAt(cover, makeLabel(text, 11, WHITE, {}, FONT_BOLD), centreOf(cover));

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

#include "toolkit/LoadingLayer.h"

#include <algorithm>
#include <utility>

#include "toolkit/Labels.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr int DIM = 150;

}  // namespace

void LoadingLayer::showLabel(const std::string& text) {
    Node* cover = coverScreen(this, DIM);
    addAt(cover, makeLabel(text, 11, WHITE, {}, FONT_BOLD), centreOf(cover));
}

void LoadingLayer::setTimeout(int seconds, std::function<void()> onTimeout) {
    scheduleOnce("timeout", static_cast<float>(std::max(1, seconds)),
                 [onTimeout = std::move(onTimeout)](float) { onTimeout(); });
}

void LoadingLayer::onEnter() {
    Layer::onEnter();
    setTouchMode(TouchMode::OneByOne);
    setSwallowsTouches(true);
    setTouchEnabled(true);
}

}  // namespace game

#include "toolkit/LoadingLayer.h"

#include <algorithm>
#include <utility>

#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/ZOrders.h"

namespace game {
namespace {

constexpr int DIM = 150;

}  // namespace

LoadingLayer* LoadingLayer::show(Node* screen, const std::string& text, float seconds,
                                 std::function<void()> onTimeout) {
    LoadingLayer* overlay = make<LoadingLayer>();
    Node* cover = coverScreen(overlay, DIM);
    addAt(cover, makeLabel(text, 11, WHITE, {}, FONT_BOLD), centreOf(cover));
    screen->addChild(overlay, Z_LOADING);
    if (onTimeout)
        overlay->scheduleOnce("timeout", std::max(1.0f, seconds), [call = std::move(onTimeout)](float) { call(); });
    return overlay;
}

void LoadingLayer::onEnter() {
    Layer::onEnter();
    setTouchMode(TouchMode::OneByOne);
    setSwallowsTouches(true);
    setTouchEnabled(true);
}

}  // namespace game

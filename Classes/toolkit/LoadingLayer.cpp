/*
 * Lays a dim cover over a screen, with a plate of words in its middle if there is a text. `show`
 * builds the whole overlay before adding it to the screen, then starts the timer on the overlay
 * itself.
 */
#include "toolkit/LoadingLayer.h"

#include <algorithm>
#include <utility>

#include "engine/render/NinePatch.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/ZOrders.h"

namespace game {
namespace {

constexpr int DIM = 150;
constexpr Size MARGIN{24, 14};  // of the plate around the words

}  // namespace

LoadingLayer* LoadingLayer::show(Node* screen, const std::string& text, float seconds,
                                 std::function<void()> onTimeout) {
    LoadingLayer* overlay = make<LoadingLayer>();
    Node* cover = coverScreen(overlay, DIM);
    if (!text.empty()) {
        Label* words = makeLabel(text, 11, WHITE, {}, FONT_BOLD);
        // The words are made first because the plate is cut to them: 100 by 12 gives 148 by 40.
        const Size plate{words->getWidth() + 2 * MARGIN.width, words->getHeight() + 2 * MARGIN.height};
        addAt(cover, NinePatch::create("popup2.png", plate), centreOf(cover));
        addAt(cover, words, centreOf(cover));
    }
    screen->addChild(overlay, Z_LOADING);
    if (onTimeout)
        overlay->scheduleOnce("timeout", std::max(1.0f, seconds), [call = std::move(onTimeout)](float) { call(); });
    return overlay;
}

void LoadingLayer::onEnter() {
    Layer::onEnter();
    setTouchMode(TouchMode::OneByOne);
    // Together with `onTouchBegan`, which accepts each touch, this keeps touches from going on to
    // what lies below.
    setSwallowsTouches(true);
    setTouchEnabled(true);
}

}  // namespace game

/*
 * Builds the panel that popups share, with its shade, title strip and close button, and lets it
 * spring to its size. makePanel sets _panel first, since the title, the button and the growing all
 * work on it; addCloseButton can't be called before that.
 */
#include "toolkit/Popup.h"

#include <algorithm>

#include "engine/action/Action.h"
#include "engine/base/Director.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/ZOrders.h"

namespace game {
namespace {

constexpr int DIM = 127;
constexpr float GROW_SECONDS = 0.5f;
constexpr Size CLOSE_SIZE{32.5f, 32.5f};
constexpr float OVERHANG = 5;  // of the title strip and the close button

}  // namespace

NinePatch* Popup::makePanel(const PanelOptions& options) {
    const Vec2 origin = Director::getInstance()->getVisibleOrigin();
    const Size visible = Director::getInstance()->getVisibleSize();
    if (options.dims) coverScreen(this, DIM);
    _panel = options.picture.empty() ? NinePatch::create() : NinePatch::create(options.picture);
    _panel->setContentSize(options.size);
    addAt(this, _panel, {origin.x + visible.width / 2, origin.y + visible.height / 2}, ANCHOR_CENTER, 10);
    if (!options.title.empty()) addTitleStrip(_panel, options.title);
    if (options.closeButton) addCloseButton();

    // The overhang is counted on both sides, so that strip and button stay on the screen. A panel
    // of 426 by 270 on a screen of 480 by 270 gets min(1, 480 / 436, 270 / 280), about 0.96; it is
    // never enlarged.
    const float scale = std::min({1.0f, visible.width / (options.size.width + 2 * OVERHANG),
                                  visible.height / (options.size.height + 2 * OVERHANG)});
    growIn(_panel, options.growFrom, scale);
    return _panel;
}

RVKControlButton* Popup::addCloseButton() {
    RVKControlButton* close =
        makeButton({.picture = "exit.png", .size = CLOSE_SIZE, .onClick = [this] { onClickClose(); }});
    addAt(
        _panel, close,
        {_panel->getWidth() - CLOSE_SIZE.width / 2 + OVERHANG, _panel->getHeight() - CLOSE_SIZE.height / 2 + OVERHANG},
        ANCHOR_CENTER, 1300);
    // The back key goes to the button, so both ways end in onClickClose.
    takeBackKey(close);
    return close;
}

int getPopupZOrder(const Node* layer) {
    int zOrder = Z_POPUP;
    for (const auto& child : layer->getChildren())
        if (dynamic_cast<const Popup*>(child.get())) zOrder = std::max(zOrder, child->getZOrder());
    // This is the highest z-order in use, not one more: the new popup covers its equal because it
    // is added later.
    return zOrder;
}

void growIn(Node* node, float from, float scale) {
    // `from` is a share of the final scale: 0.95 with a scale of 0.8 starts at 0.76.
    node->setScale(scale * from);
    node->runAction(action::ease(Ease::ElasticOut, action::scaleTo(GROW_SECONDS, scale)));
}

Sprite* addTitleStrip(Node* panel, const std::string& title, const std::string& picture) {
    Sprite* strip = Sprite::create(picture);
    addAt(panel, strip, {panel->getWidth() / 2, panel->getHeight() + OVERHANG}, ANCHOR_TOP, 35);
    Label* label = makeLabel(title, 12, WHITE, SHADOW_LARGE, FONT_BOLD);
    fitWidth(label, strip->getWidth() - 40);
    addAt(strip, label, centreOf(strip));
    return strip;
}

}  // namespace game

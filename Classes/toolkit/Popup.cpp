#include "toolkit/Popup.h"

#include <algorithm>

#include "core/DataManager.h"
#include "engine/action/Action.h"
#include "engine/base/Director.h"
#include "engine/render/Sprite.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

constexpr Color4B DIM{0, 0, 0, 127};
constexpr float GROW_SECONDS = 0.5f;
constexpr Size CLOSE_SIZE{32.5f, 32.5f};
constexpr float OVERHANG = 5;  // of the title strip and the close button

}  // namespace

NinePatch* Popup::makePanel(const PanelOptions& options) {
    const Vec2 origin = Director::getInstance()->getVisibleOrigin();
    const Size visible = Director::getInstance()->getVisibleSize();
    if (options.dims) {
        ColorLayer* dim = ColorLayer::create(DIM, visible);
        dim->setPosition(origin);
        addChild(dim);
    }
    _panel = NinePatch::create(options.picture, options.size);
    _panel->setPosition(origin.x + visible.width / 2, origin.y + visible.height / 2);
    addChild(_panel, 10);
    if (!options.title.empty()) addTitleStrip(_panel, options.title);
    if (options.closeButton) addCloseButton();

    const float scale = std::min({1.0f, visible.width / (options.size.width + 2 * OVERHANG),
                                  visible.height / (options.size.height + 2 * OVERHANG)});
    _panel->setScale(scale * options.growFrom);
    _panel->runAction(action::ease(Ease::ElasticOut, action::scaleTo(GROW_SECONDS, scale)));
    return _panel;
}

RVKControlButton* Popup::addCloseButton() {
    RVKControlButton* close = makeButton(
        {.picture = "exit.png", .size = CLOSE_SIZE, .onClick = [this](RVKControlButton*) { onClickClose(); }});
    close->setPosition(_panel->getWidth() - CLOSE_SIZE.width / 2 + OVERHANG,
                       _panel->getHeight() - CLOSE_SIZE.height / 2 + OVERHANG);
    _panel->addChild(close, 1300);
    takeBackKey(close);
    return close;
}

void Popup::takeBackKey(Node* node) {
    _backKeyNodes.emplace_back(node);
    DataManager::getInstance()->addNode(node);
}

void Popup::onExit() {
    for (const auto& node : _backKeyNodes) DataManager::getInstance()->removeNode(node);
    _backKeyNodes.clear();
    Screen::onExit();
}

void addTitleStrip(Node* panel, const std::string& title) {
    Sprite* strip = Sprite::create("title_bg.png");
    strip->setAnchorPoint({0.5f, 1});
    strip->setPosition(panel->getWidth() / 2, panel->getHeight() + OVERHANG);
    panel->addChild(strip, 35);
    Label* label = makeLabel(title, 12, WHITE, SHADOW_LARGE, FONT_BOLD);
    fitWidth(label, strip->getWidth() - 40);
    label->setPosition(strip->getWidth() / 2, strip->getHeight() / 2);
    strip->addChild(label);
}

}  // namespace game

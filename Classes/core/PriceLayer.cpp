#include "constants/Fonts.h"
#include "core/DataManager.h"
#include "core/ResourceManager.h"
#include "core/Util.h"
#include "engine/render/Sprite.h"
#include "engine/text/Label.h"

namespace game {
namespace {

Sprite* createCurrencyImage(const std::string& currency) {
    if (currency == "DIAMOND") return ResourceManager::createDiamondImage();
    if (currency == "SEAL") return Sprite::create("icon_seal.png");
    if (currency == "CRYSTAL") return Sprite::create("crystal.png");
    return ResourceManager::createCoinImage();
}

}  // namespace

Node* DataManager::getPriceLayer(const std::string& currency, int64_t amount) {
    constexpr float ICON_SCALE = 0.7f;
    constexpr float GAP = 3;
    constexpr Vec2 LEFT_MIDDLE{0, 0.5f};

    auto* icon = createCurrencyImage(currency);
    auto* label = BitmapLabel::create({.text = amount > 0 ? Util::comma(amount) : "-", .font = BM_FONT_PRICE});
    const Size iconSize = icon->getContentSize() * ICON_SCALE;
    auto* layer = Node::create();
    layer->setContentSize({iconSize.width + GAP + label->getWidth(), iconSize.height});

    icon->setScale(ICON_SCALE);
    icon->setAnchorPoint(LEFT_MIDDLE);
    icon->setPosition(0, iconSize.height / 2);
    layer->addChild(icon);
    label->setAnchorPoint(LEFT_MIDDLE);
    label->setPosition(iconSize.width + GAP, iconSize.height / 2);
    layer->addChild(label);
    return layer;
}

}  // namespace game

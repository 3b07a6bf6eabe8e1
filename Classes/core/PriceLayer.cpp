/*
 * Builds a price tag: the currency's icon, at 70 percent of its size, beside the amount in the
 * price font, with a dash for zero or less.
 */
#include "constants/Fonts.h"
#include "core/DataManager.h"
#include "core/ResourceManager.h"
#include "core/Util.h"
#include "engine/render/Sprite.h"
#include "engine/text/BitmapLabel.h"
#include "engine/text/Label.h"
#include "toolkit/Layout.h"

namespace game {

Node* DataManager::getPriceLayer(const std::string& currency, int64_t amount) {
    Sprite* icon = ResourceManager::createCurrencyImage(currency);
    icon->setScale(0.7f);
    return sideBySide(
        {icon, BitmapLabel::create({.text = amount > 0 ? Util::comma(amount) : "-", .font = BM_FONT_PRICE})}, 3);
}

}  // namespace game

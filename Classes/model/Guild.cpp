#include "model/Guild.h"

#include "constants/Colours.h"
#include "core/ConfigManager.h"
#include "core/ResourceManager.h"
#include "engine/render/Sprite.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr Size EMBLEM_SIZE{52, 56};

Sprite* createLayer(const std::string& name, const JsonView& color) {
    auto* layer = ResourceManager::createSpriteOrEmpty("emblem/emblem_" + name + ".png", EMBLEM_SIZE);
    const auto part = [&color](const char* key) { return static_cast<uint8_t>(color[key].asInt()); };
    layer->setColor({part("r"), part("g"), part("b")});
    return layer;
}

}  // namespace

void Guild::setJsonData(const JsonView& json) {
    read(json, "g_no", _no);
    read(json, "g_name", _name);
    read(json, "g_level", _level);
    read(json, "g_exp", _exp);
    read(json, "g_notice", _notice);
    read(json, "g_intro", _intro);
    read(json, "g_minTaxRate", _minTaxRate);
    read(json, "g_peopleCnt", _peopleCnt);
    read(json, "g_maxPeopleCnt", _maxPeopleCnt);
    read(json, "reg_date", _regDate);
    read(json, "g_emblem", _emblem);
}

Sprite* Guild::getEmblemSprite() const {
    const auto part = [this](const char* key) { return _emblem[key].asInt(); };
    if (_no == 0 || !part("shape") || !part("pattern") || !part("frame") || !part("sigil"))
        return Sprite::create("emblem_bg.png");
    if (part("special") > 0)
        return ResourceManager::createSpriteOrEmpty("emblem/emblem_special" + std::to_string(part("special")) + ".png",
                                                    EMBLEM_SIZE);

    const std::string shape = "shape" + std::to_string(part("shape"));
    auto* emblem = createLayer(shape + "_p" + std::to_string(part("pattern")), _emblem["pColor"]);
    for (Sprite* layer : {createLayer(shape + "_f" + std::to_string(part("frame")), _emblem["fColor"]),
                          createLayer("sigil" + std::to_string(part("sigil")), _emblem["sColor"])})
        addAt(emblem, layer, centreOf(emblem));
    return emblem;
}

std::string Guild::convertPermissionName(int permission) {
    switch (permission) {
        case -1:
            return text("0234");
        case 0:
            return text("0229");
        case 1:
            return text("0235");
        case 2:
            return text("0237");
        default:
            return {};
    }
}

Color3B Guild::convertPermissionColor(int permission) {
    switch (permission) {
        case -1:
            return COLOR_SILVER;
        case 0:
            return COLOR_LIGHT_GREY;
        case 1:
            return COLOR_STEEL_BLUE;
        case 2:
            return COLOR_GOLD;
        default:
            return BLACK;
    }
}

}  // namespace game

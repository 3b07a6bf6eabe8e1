#include "model/Emblem.h"

#include "core/ResourceManager.h"
#include "engine/render/Sprite.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr Size EMBLEM_SIZE{52, 56};

Sprite* createLayer(const std::string& name, Color3B color = WHITE) {
    auto* layer = ResourceManager::createSpriteOrEmpty("emblem/emblem_" + name + ".png", EMBLEM_SIZE);
    layer->setColor(color);
    return layer;
}

Emblem::Tint readTint(const JsonView& json) {
    const auto part = [&json](const char* key) { return static_cast<uint8_t>(json[key].asInt()); };
    return {json["code"].asInt(), {part("r"), part("g"), part("b")}};
}

ValueMap toMap(const Emblem::Tint& tint) {
    return {{"code", tint.code}, {"r", tint.color.r}, {"g", tint.color.g}, {"b", tint.color.b}};
}

}  // namespace

Emblem Emblem::read(const JsonView& json) {
    return {.special = json["special"].asInt(),
            .shape = json["shape"].asInt(),
            .frame = json["frame"].asInt(),
            .pattern = json["pattern"].asInt(),
            .sigil = json["sigil"].asInt(),
            .frameTint = readTint(json["fColor"]),
            .patternTint = readTint(json["pColor"]),
            .sigilTint = readTint(json["sColor"])};
}

ValueMap Emblem::toMap() const {
    return {{"special", special},
            {"shape", shape},
            {"frame", frame},
            {"pattern", pattern},
            {"sigil", sigil},
            {"fColor", game::toMap(frameTint)},
            {"pColor", game::toMap(patternTint)},
            {"sColor", game::toMap(sigilTint)}};
}

Sprite* Emblem::draw() const {
    if (!shape || !frame || !pattern || !sigil) return Sprite::create("emblem_bg.png");
    if (special > 0) return createLayer("special" + std::to_string(special));
    const std::string base = "shape" + std::to_string(shape);
    Sprite* emblem = createLayer(base + "_p" + std::to_string(pattern), patternTint.color);
    for (Sprite* layer : {createLayer(base + "_f" + std::to_string(frame), frameTint.color),
                          createLayer("sigil" + std::to_string(sigil), sigilTint.color)})
        addAt(emblem, layer, centreOf(emblem));
    return emblem;
}

}  // namespace game

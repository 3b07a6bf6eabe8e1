/*
 * Builds an emblem from layers: the tinted pattern is the base, and the frame and then the sigil
 * are laid on its centre. A guild's stored emblem is first read into an `Emblem` and then takes
 * the same path.
 */
#include "toolkit/EmblemPicture.h"

#include "core/DownloadedPicture.h"
#include "engine/render/Sprite.h"
#include "model/Emblem.h"
#include "model/Guild.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr const char* EMPTY_EMBLEM = "emblem_bg.png";
constexpr Size EMBLEM_SIZE{52, 56};

Sprite* createLayer(const std::string& name, Color3B color = WHITE) {
    auto* layer = createSpriteOrEmpty("emblem/emblem_" + name + ".png", EMBLEM_SIZE);
    layer->setColor(color);
    return layer;
}

}  // namespace

Sprite* makeEmblemPicture(const Emblem& emblem) {
    // Tested before `special`, so a special emblem also needs all four parts to be other than 0.
    if (!emblem.shape || !emblem.frame || !emblem.pattern || !emblem.sigil) return Sprite::create(EMPTY_EMBLEM);
    // A special picture replaces all the layers and keeps its own colours, since white is the
    // default tint.
    if (emblem.special > 0) return createLayer("special" + std::to_string(emblem.special));
    const std::string base = "shape" + std::to_string(emblem.shape);
    Sprite* picture = createLayer(base + "_p" + std::to_string(emblem.pattern), emblem.patternTint.color);
    for (Sprite* layer : {createLayer(base + "_f" + std::to_string(emblem.frame), emblem.frameTint.color),
                          createLayer("sigil" + std::to_string(emblem.sigil), emblem.sigilTint.color)})
        addAt(picture, layer, centreOf(picture));
    return picture;
}

Sprite* makeEmblemPicture(const Guild& guild) {
    return guild.getNo() == 0 ? Sprite::create(EMPTY_EMBLEM) : makeEmblemPicture(Emblem::read(guild.getEmblem()));
}

}  // namespace game

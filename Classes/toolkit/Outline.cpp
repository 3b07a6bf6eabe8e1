/*
 * Draws a sprite's frame many times, in one colour and shifted in a circle, into a texture that is
 * larger by `width` on each side.
 */
#include "toolkit/Outline.h"

#include <cmath>
#include <numbers>

#include "engine/render/RenderTexture.h"
#include "engine/render/Sprite.h"

namespace game {

RenderTexture* makeOutline(Sprite* sprite, int width, Color3B color, int opacity) {
    constexpr int COPIES = 24;
    const auto reach = static_cast<float>(width);
    const Size size = sprite->getContentSize();
    RenderTexture* stroke = RenderTexture::create({size.width + 2 * reach, size.height + 2 * reach});
    // Callers must expect null when there is no texture to draw into.
    if (!stroke) return nullptr;

    // The copies lie around the middle and together cover the picture and its surroundings.
    Sprite* copy = Sprite::create(sprite->getFrame());
    copy->setFlippedX(sprite->isFlippedX());
    copy->setFlippedY(sprite->isFlippedY());
    copy->setColor(color);
    copy->setOpacity(opacity);
    copy->setBlend(Blend::Additive);
    for (int i = 0; i < COPIES; ++i) {
        const float angle = 2 * std::numbers::pi_v<float> * static_cast<float>(i) / COPIES;
        // For a picture of 50 by 30 and a width of 4 the texture is 58 by 38, and the copies'
        // centres lie 4 away from (29, 19), 15 degrees apart.
        copy->setPosition(size.width / 2 + reach + std::sin(angle) * reach,
                          size.height / 2 + reach + std::cos(angle) * reach);
        stroke->drawNode(copy);
    }
    const Rect place = sprite->getBoundingBox();
    stroke->setAnchorPoint({0.5f, 0.5f});
    stroke->setPosition(place.midX(), place.midY());
    return stroke;
}

}  // namespace game

/*
 * Draws nodes into a texture that a child sprite shows. Each drawing is bracketed by pushTarget()
 * and popTarget() of the shared renderer, so it can happen in the midst of a frame. init() makes
 * the sprite, which the other methods use unchecked.
 */
#include "engine/render/RenderTexture.h"

#include <algorithm>

#include "engine/base/Director.h"
#include "engine/render/Renderer.h"
#include "engine/render/TextureImpl.h"

namespace engine {

RenderTexture* RenderTexture::create(Size size) {
    return make<RenderTexture>(size);
}

bool RenderTexture::init(Size size) {
    static constexpr float LARGEST_SIDE = 4096;
    const float scale = Director::getInstance()->getContentScaleFactor();
    const auto pixels = [scale](float points) {
        // Rounded up so that no part of a pixel is lost: 100.25 points at a scale of 2 become 201
        // pixels. Even an empty size gets one pixel.
        return static_cast<int>(std::clamp(std::ceil(points * scale), 1.0f, LARGEST_SIDE));
    };
    Texture* texture = Texture::create(Image{pixels(size.width), pixels(size.height), {}});
    texture->impl().isTarget = true;
    setContentSize(size);
    _sprite = Sprite::create(texture);
    _sprite->setPosition(size.width / 2, size.height / 2);
    addChild(_sprite);
    return Node::init();
}

void RenderTexture::drawOnto(const std::function<void(Renderer&)>& draw) {
    Renderer& renderer = Director::getInstance()->getRenderer();
    renderer.pushTarget(_sprite->getTexture(), {{}, _sprite->getContentSize()});
    draw(renderer);
    renderer.popTarget();
}

void RenderTexture::clear(Color4B color) {
    drawOnto([color](Renderer& renderer) { renderer.clear(color); });
}

void RenderTexture::drawNode(Node* node) {
    if (!node) return;
    // The identity transform leaves out the node's parents; its own position counts from the
    // canvas's lower left corner.
    drawOnto([node](Renderer& renderer) { node->visit(renderer, Transform()); });
}

Image RenderTexture::readPixels() {
    return Director::getInstance()->getRenderer().readTarget(_sprite->getTexture());
}

bool RenderTexture::savePng(const std::string& path) {
    return readPixels().savePng(path);
}

Sprite* flatten(Node* node) {
    const Size size{node->getWidth() * node->getScaleX(), node->getHeight() * node->getScaleY()};
    RenderTexture* canvas = RenderTexture::create(size);
    // Changes the node for good: its lower left corner is moved to the origin, so that it fills
    // the canvas.
    node->setAnchorPoint({});
    node->setPosition({});
    canvas->clear();
    canvas->drawNode(node);
    return Sprite::create(canvas->getSprite()->getFrame());
}

}  // namespace engine

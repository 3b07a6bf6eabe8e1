/*
 * Shows one SpriteFrame as a single quad. The ways to create a sprite from a name or a texture
 * first obtain a frame, and setFrame takes the node's size from it. Drawing waits until the
 * frame's texture is prepared, showing the previous frame meanwhile, then works out the edges and
 * picture coordinates and hands them to the renderer in stage points.
 */
#include "engine/render/Sprite.h"

#include <cmath>

#include "engine/base/Director.h"
#include "engine/render/Renderer.h"
#include "engine/render/Shader.h"
#include "engine/render/TextureCache.h"

namespace engine {
namespace {

// Whether each pixel of the picture falls on one of the screen. Then nothing beyond the part's edges is looked at.
bool fitsPixels(const Transform& toStage, Vec2 corner) {
    constexpr float NEARLY = 0.01f;
    const Director& director = *Director::getInstance();
    // Screen pixels for each picture pixel while the node is unscaled: 2 pixels a point with a
    // content scale of 2 gives 1.
    const float scale = director.getPixelsPerPoint() / director.getContentScaleFactor();
    // Turned, skewed, mirrored or resized pictures fail here. The scale is held to a thousandth
    // because its error adds up across the picture: at 500 pixels it is already half a pixel.
    if (toStage.b != 0 || toStage.c != 0 || std::abs(toStage.a * scale - 1) > NEARLY / 10 ||
        std::abs(toStage.d * scale - 1) > NEARLY / 10)
        return false;
    const Vec2 pixel = (toStage.apply(corner) - director.getVisibleOrigin()) * director.getPixelsPerPoint();
    return std::abs(pixel.x - std::round(pixel.x)) < NEARLY && std::abs(pixel.y - std::round(pixel.y)) < NEARLY;
}

}  // namespace

Sprite::Sprite() {
    setAnchorPoint({0.5f, 0.5f});
}

Sprite::~Sprite() = default;

Sprite* Sprite::create(const std::string& name) {
    return create(findPicture(name));
}

Sprite* Sprite::create(SpriteFrame* frame) {
    return frame ? make<Sprite>(frame) : nullptr;
}

Sprite* Sprite::create(Texture* texture) {
    return texture ? create(SpriteFrame::create(texture)) : nullptr;
}

Sprite* Sprite::create(Texture* texture, Rect part) {
    return texture ? create(SpriteFrame::create(texture, part)) : nullptr;
}

Sprite* Sprite::createEmpty(Size size) {
    auto* sprite = make<Sprite>(nullptr);
    sprite->setContentSize(size);
    return sprite;
}

bool Sprite::init(SpriteFrame* frame) {
    // An empty sprite passes null and so starts without a frame.
    if (frame) setFrame(frame);
    return Node::init();
}

void Sprite::setPicture(const std::string& name) {
    // A name that finds nothing leaves the present picture standing.
    if (SpriteFrame* frame = findPicture(name)) setFrame(frame);
}

void Sprite::setFrame(SpriteFrame* frame) {
    _frame = frame;
    // Taking the frame away keeps the size, so the layout does not jump.
    if (frame) setContentSize(frame->getSize());
}

void Sprite::setShader(Shader* shader) {
    _shader = shader;
}

void Sprite::draw(Renderer& renderer, const Transform& toStage) {
    if (!_frame || getOpacity() == 0) return;
    // The texture is asked for on each draw until it is ready; from then on the two frames are
    // equal and the question is skipped.
    if (_drawnFrame != _frame && TextureCache::getInstance()->prepare(_frame->getTexture())) _drawnFrame = _frame;
    if (!_drawnFrame) return;
    const SpriteFrame& frame = *_drawnFrame;
    const SpriteFrame::Placement& placement = frame.getPlacement();
    const Size size = frame.getSize();
    float left = placement.visible.minX();
    float right = placement.visible.maxX();
    float bottom = placement.visible.minY();
    float top = placement.visible.maxY();
    if (_flippedX) {
        // Mirrored within the full size, not the visible part, so trimmed margins change sides as
        // well. In a width of 100, edges 10 and 40 become 90 and 60; left now exceeds right, which
        // turns the picture while its coordinates stay as they are.
        left = size.width - left;
        right = size.width - right;
    }
    if (_flippedY) {
        bottom = size.height - bottom;
        top = size.height - top;
    }

    Vec2 picture[4] = {placement.corners[0], placement.corners[1], placement.corners[2], placement.corners[3]};
    // Between pixels, filtering would mix in the neighbours at the edge, so the coordinates move
    // half a pixel inwards: 0.5 / 64 of the width for a part 64 pixels wide. A part one pixel wide
    // or high keeps its edges in that direction, as both would meet in the middle.
    if (frame.hasNeighbours() && !fitsPixels(toStage, {left, bottom})) {
        const float x = placement.width > 1 ? 0.5f / placement.width : 0;
        const float y = placement.height > 1 ? 0.5f / placement.height : 0;
        picture[0] = frame.getPictureCoordinate(x, y);
        picture[1] = frame.getPictureCoordinate(1 - x, y);
        picture[2] = frame.getPictureCoordinate(x, 1 - y);
        picture[3] = frame.getPictureCoordinate(1 - x, 1 - y);
    }

    const Color4B color(getColor(), static_cast<uint8_t>(getOpacity()));
    const auto corner = [&](float x, float y, Vec2 at) {
        const Vec2 point = toStage.apply({x, y});
        return Vertex{point.x, point.y, at.x, at.y, color};
    };
    renderer.drawQuad(frame.getTexture(),
                      {corner(left, bottom, picture[0]), corner(right, bottom, picture[1]),
                       corner(left, top, picture[2]), corner(right, top, picture[3])},
                      _blend, _shader);
}

}  // namespace engine

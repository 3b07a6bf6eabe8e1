/*
 * Shows a sector of a sprite's picture as a fan of triangles around the centre. The sprite is not
 * drawn itself: draw() takes its frame, colour, opacity and flips, while place and size come from
 * this node. Colour and opacity set here are therefore handed on to the sprite.
 */
#include "engine/render/RadialProgress.h"

#include <algorithm>
#include <array>
#include <numbers>

#include "engine/render/Renderer.h"

namespace engine {
namespace {

constexpr float FULL_TURN = 2 * std::numbers::pi_v<float>;

// Clockwise from the top.
float getAngle(Vec2 direction) {
    // The arguments are swapped on purpose: up (0, 1) gives 0 and right (1, 0) a quarter turn. The
    // left half comes out negative and is moved up by a full turn, so the result grows clockwise.
    const float angle = std::atan2(direction.x, direction.y);
    return angle < 0 ? angle + FULL_TURN : angle;
}

// Where the ray from the centre leaves the rectangle.
Vec2 getEdgePoint(const Rect& rect, Vec2 centre, float angle) {
    const Vec2 direction{std::sin(angle), std::cos(angle)};
    // Width plus height is farther than any edge as seen from a centre within the rectangle, so
    // one of the sides below sets the distance. A direction of 0 along an axis is skipped, which
    // avoids a division by zero.
    float distance = rect.size.width + rect.size.height;
    if (direction.x > 0) distance = std::min(distance, (rect.maxX() - centre.x) / direction.x);
    if (direction.x < 0) distance = std::min(distance, (rect.minX() - centre.x) / direction.x);
    if (direction.y > 0) distance = std::min(distance, (rect.maxY() - centre.y) / direction.y);
    if (direction.y < 0) distance = std::min(distance, (rect.minY() - centre.y) / direction.y);
    return centre + direction * distance;
}

}  // namespace

RadialProgress* RadialProgress::create(Sprite* sprite) {
    if (!sprite) return nullptr;
    auto* progress = make<RadialProgress>();
    progress->_sprite = sprite;
    progress->setContentSize(sprite->getContentSize());
    progress->setAnchorPoint({0.5f, 0.5f});
    return progress;
}

void RadialProgress::setPercentage(float percentage) {
    // The test comes first because clamp would let a NaN through.
    _percentage = std::isfinite(percentage) ? std::clamp(percentage, 0.0f, 100.0f) : 0;
}

void RadialProgress::setOpacity(int opacity) {
    Node::setOpacity(opacity);
    _sprite->setOpacity(opacity);
}

void RadialProgress::setColor(Color3B color) {
    Node::setColor(color);
    _sprite->setColor(color);
}

void RadialProgress::draw(Renderer& renderer, const Transform& toStage) {
    const SpriteFrame* frame = _sprite->getFrame();
    if (!frame || _percentage == 0) return;
    const Rect visible = frame->getPlacement().visible;
    if (visible.size.width <= 0 || visible.size.height <= 0) return;
    // The middle of the whole node, moved into the visible part if that was trimmed:
    // getEdgePoint() needs a centre inside the rectangle.
    const Vec2 centre{std::clamp(getWidth() / 2, visible.minX(), visible.maxX()),
                      std::clamp(getHeight() / 2, visible.minY(), visible.maxY())};

    // The centre, then the sector's edge clockwise: its beginning, the corners within, its end.
    std::array<Vec2, 7> points{centre, getEdgePoint(visible, centre, 0)};
    size_t count = 2;
    const float end = FULL_TURN * _percentage / 100;
    // The corners come in the order of their angles, so the points stay sorted clockwise. For a
    // square of 100 at 25 percent, only (100, 100) lies before the quarter turn: the fan is (50,
    // 50), (50, 100), (100, 100), (100, 50). At 100 percent all four corners join and the seven
    // places are full.
    for (const Vec2 corner : {Vec2{visible.maxX(), visible.maxY()}, Vec2{visible.maxX(), visible.minY()},
                              Vec2{visible.minX(), visible.minY()}, Vec2{visible.minX(), visible.maxY()}}) {
        if (getAngle(corner - centre) < end) points[count++] = corner;
    }
    points[count++] = getEdgePoint(visible, centre, end);

    const Color4B color(_sprite->getColor(), static_cast<uint8_t>(_sprite->getOpacity()));
    std::array<Vertex, 7> vertices;
    for (size_t i = 0; i < count; ++i) {
        // Counter-clockwise, the sector is mirrored, not the picture.
        Vec2 place = points[i];
        // Mirrored before the picture coordinates are worked out, so each point still shows the
        // pixel that belongs at its new place.
        if (_reversed) place.x = visible.minX() + visible.maxX() - place.x;
        const Vec2 part{(place.x - visible.minX()) / visible.size.width,
                        (place.y - visible.minY()) / visible.size.height};
        const Vec2 picture = frame->getPictureCoordinate(_sprite->isFlippedX() ? 1 - part.x : part.x,
                                                         _sprite->isFlippedY() ? 1 - part.y : part.y);
        const Vec2 point = toStage.apply(place);
        vertices[i] = {point.x, point.y, picture.x, picture.y, color};
    }
    // Each triangle joins the centre with two neighbouring points, so n points need n - 2
    // triangles: 4 points use the first 6 indices, 7 points all 15.
    constexpr std::array<uint16_t, 15> FAN{0, 1, 2, 0, 2, 3, 0, 3, 4, 0, 4, 5, 0, 5, 6};
    renderer.drawTriangles(frame->getTexture(), std::span(vertices).first(count),
                           std::span(FAN).first(3 * (count - 2)));
}

}  // namespace engine

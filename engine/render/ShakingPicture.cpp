/*
 * Draws a sprite's picture as a grid of quads whose corners are moved at random on each draw. A
 * shake sets the range and a timer that puts it back to zero; while the range is zero, drawing is
 * left to Sprite.
 */
#include "engine/render/ShakingPicture.h"

#include <array>

#include "engine/render/Renderer.h"

namespace engine {
namespace {

constexpr int CELLS = 5;

// Not the game's own chance: what is drawn must not change how it goes on.
float tremble(float range) {
    static uint32_t state = 1;
    // Unsigned arithmetic wraps, so the sequence runs on without overflow.
    state = state * 1664525u + 1013904223u;
    // The upper 24 bits fit a float exactly. Scaled, they run from 0 to just below 2, so the
    // result lies from -range up to, but not including, range.
    return range * (static_cast<float>(state >> 8) * 0x1p-23f - 1);
}

}  // namespace

ShakingPicture* ShakingPicture::create(const std::string& name) {
    SpriteFrame* frame = findPicture(name);
    return frame ? make<ShakingPicture>(frame) : nullptr;
}

void ShakingPicture::shake(float seconds, float range) {
    _range = range;
    // A timer left from an earlier shake would end this one too soon.
    unschedule("shake");
    scheduleOnce("shake", seconds, [this](float) { _range = 0; });
}

void ShakingPicture::draw(Renderer& renderer, const Transform& toStage) {
    if (!_frame || _range == 0) {
        Sprite::draw(renderer, toStage);
        return;
    }
    const Rect visible = _frame->getPlacement().visible;
    const Color4B color(getColor(), static_cast<uint8_t>(getOpacity()));
    std::array<Vertex, (CELLS + 1) * (CELLS + 1)> corners;
    for (int row = 0; row <= CELLS; ++row) {
        for (int column = 0; column <= CELLS; ++column) {
            const Vec2 part{static_cast<float>(column) / CELLS, static_cast<float>(row) / CELLS};
            const Vec2 picture = _frame->getPictureCoordinate(part.x, part.y);
            const Vec2 point = toStage.apply({visible.minX() + part.x * visible.size.width + tremble(_range),
                                              visible.minY() + part.y * visible.size.height + tremble(_range)});
            // Each corner is moved once and then shared by the cells around it, so no gaps open
            // between them.
            corners[(row * (CELLS + 1)) + column] = {point.x, point.y, picture.x, picture.y, color};
        }
    }
    for (int row = 0; row < CELLS; ++row) {
        for (int column = 0; column < CELLS; ++column) {
            // A row holds six corners: the cell in row 1, column 2 starts at corner 8 and has
            // corner 14 above it.
            const int first = (row * (CELLS + 1)) + column;
            const int above = first + CELLS + 1;
            renderer.drawQuad(_frame->getTexture(),
                              {corners[first], corners[first + 1], corners[above], corners[above + 1]}, _blend,
                              _shader);
        }
    }
}

}  // namespace engine

#pragma once

#include "Canvas.h"

namespace artwork {

// A point of a model: x runs to the lower right, y to the lower left, z up.
struct Place3 {
    float x = 0, y = 0, z = 0;
};

enum class Surface { PLASTER, PLANKS, STONE, MARBLE, SHINGLES, PLAIN };

// Builds houses from blocks and roofs seen at an angle from above. What is nearer is drawn later.
class IsometricPainter {
public:
    // `x`, `y`: where the model's origin lies in the picture; `scale`: pixels a unit.
    IsometricPainter(Canvas& canvas, float x, float y, float scale) : _canvas(canvas), _x(x), _y(y), _scale(scale) {}

    Point project(Place3 place) const;

    // A block from its back corner, with its two visible walls and its top.
    void block(Place3 corner, Place3 size, Color color, Surface surface);
    // A roof over a block of that size, with its ridge along x; `overhang` on all sides.
    void gableRoof(Place3 corner, Place3 size, Color color, Color gable, float overhang = 0.08f);
    void pyramidRoof(Place3 corner, Place3 size, Color color, float overhang = 0.08f);
    // A round tower, and the cone that covers one.
    void cylinder(Place3 foot, float radius, float height, Color color, Surface surface);
    void cone(Place3 foot, float radius, float height, Color color);

    // An opening in the wall that faces the lower left (`isLeft`) or the lower right; `along` and `up` are its middle.
    void window(Place3 corner, Place3 size, bool isLeft, float along, float up, float width, float height, Color light);
    void flag(Place3 foot, float height, Color color, float wave);

private:
    // A flat piece: the corner `start` and its two sides; `outline` lists the piece's corners as shares of them.
    void face(Place3 start, Place3 across, Place3 up, const std::vector<Point>& outline, Color color, Surface surface,
              float light);

    Canvas& _canvas;
    float _x, _y, _scale;
};

}  // namespace artwork

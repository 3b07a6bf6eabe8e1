/*
 * Turns simple solids into flat painted shapes: corners are projected into the picture, a mask is
 * cut from them, and each pixel gets a colour from light and surface pattern. Blocks, both roofs
 * and windows are put together from calls of face, while cylinder, cone and flag build their own
 * masks. There is no depth test, so a later piece covers an earlier one and the caller must draw
 * from back to front. Calls share only the canvas, the origin and the scale.
 */
#include "Isometric.h"

#include <cmath>

#include "Noise.h"

namespace artwork {
namespace {

// Factors handed to shade by the way a piece faces. Tops are brightest and right walls darkest, as
// if the light came from the upper left.
constexpr float LEFT_LIGHT = 1.12f;
constexpr float RIGHT_LIGHT = 0.66f;
constexpr float TOP_LIGHT = 1.3f;

Place3 plus(Place3 a, Place3 b) {
    return {a.x + b.x, a.y + b.y, a.z + b.z};
}

float lengthOf(Place3 v) {
    return std::sqrt(v.x * v.x + v.y * v.y + v.z * v.z);
}

// Darkens joints: 1 on a stone or board, less between them. `u` and `v` are measured in units of the model.
float pattern(Surface surface, float u, float v) {
    const auto joint = [](float value, float width) {
        // The distance to the nearest whole number decides: a value of 2.95 lies 0.05 from the
        // joint at 3, so with a width of 0.2 it is still darkened.
        const float part = value - std::floor(value);
        return smoothstep(0, width, std::min(part, 1 - part));
    };
    switch (surface) {
        case Surface::STONE: {
            const float row = std::floor(v * 7);
            // Even rows shift by half a stone, so upright joints never line up between neighbours.
            // Without abs, row -3 would give a remainder of -1 and count as even.
            const float column = u * 4.5f + (std::fmod(std::abs(row), 2.0f) < 0.5f ? 0.5f : 0);
            const float tone = 0.86f + 0.28f * noise(std::floor(column) * 5.3f, row * 3.1f, 11);
            return tone * (0.62f + 0.38f * joint(column, 0.12f) * joint(v * 7, 0.2f));
        }
        case Surface::PLANKS:
            return (0.85f + 0.3f * noise(std::floor(u * 8) * 3.7f, v * 2, 12)) * (0.6f + 0.4f * joint(u * 8, 0.16f));
        case Surface::SHINGLES: {
            const float row = std::floor(v * 9);
            // Each row shifts by another half shingle. The joint below uses the same shift; if
            // only one changed, tones would switch in the middle of a shingle.
            const float tone = 0.82f + 0.36f * noise(std::floor(u * 9 + row * 0.5f) * 4.1f, row * 2.3f, 13);
            // Runs from 0 to 1 within a row and then jumps back, so each row starts dark, like a
            // shadow under the edge of the row before it.
            const float drop = v * 9 - row;
            return tone * (0.68f + 0.36f * drop) * (0.8f + 0.2f * joint(u * 9 + row * 0.5f, 0.15f));
        }
        case Surface::MARBLE:
            return 0.95f + 0.12f * clouds(u * 6, v * 6, 14, 3) - 0.06f;
        case Surface::PLASTER:
            return 0.9f + 0.2f * clouds(u * 9, v * 9, 15, 4);
        default:
            return 1;
    }
}

}  // namespace

Point IsometricPainter::project(Place3 place) const {
    // With a scale of 100, one unit of x moves 87 right and 48 down, one of y 87 left and 48 down,
    // and one of z 100 up.
    return {_x + (place.x - place.y) * 0.87f * _scale, _y + ((place.x + place.y) * 0.48f - place.z) * _scale};
}

void IsometricPainter::face(Place3 start, Place3 across, Place3 up, const std::vector<Point>& outline, Color color,
                            Surface surface, float light) {
    const Point origin = project(start);
    const Point endA = project(plus(start, across));
    const Point endB = project(plus(start, up));
    const float ax = endA.x - origin.x, ay = endA.y - origin.y;
    const float bx = endB.x - origin.x, by = endB.y - origin.y;
    const float area = ax * by - ay * bx;
    // The area is the divisor below. A piece seen edge-on or without size has almost none and is
    // left out.
    if (std::abs(area) < 0.01f) return;
    const Mask shape = _canvas.shape([&](Pen& pen) {
        std::vector<Point> corners;
        for (const Point& share : outline)
            corners.push_back({origin.x + ax * share.x + bx * share.y, origin.y + ay * share.x + by * share.y});
        pen.polygon(corners);
        // Filling uses up cairo's current path, so it is copied first for the stroke. The copy
        // belongs to this code and must be destroyed; appending has already taken over its points.
        cairo_path_t* edge = cairo_copy_path(pen.getContext());
        pen.fill();
        // A hair more than the shape, so that no gap shows between two pieces.
        cairo_append_path(pen.getContext(), edge);
        cairo_path_destroy(edge);
        pen.stroke(0.8f);
    });
    // Lengths in model units keep stones the same size on walls of any length: a wall 2 long shows
    // 9 columns.
    const float lengthA = lengthOf(across);
    const float lengthB = lengthOf(up);
    _canvas.paint(shape, [&](float x, float y) {
        const float dx = x - origin.x;
        const float dy = y - origin.y;
        // Solves offset = u * a + v * b for the pixel. With a = (87, 48), b = (0, -100) and an
        // offset of (43.5, -26), the area is -8700 and both shares come out as 0.5. The sign of
        // the area cancels out, so the sides may turn either way.
        const float u = (dx * by - dy * bx) / area;
        const float v = (ax * dy - ay * dx) / area;
        // Near the ground less light arrives.
        const float height = 0.84f + 0.2f * clamp01(v);
        return shade(color, light * height * pattern(surface, u * lengthA, v * lengthB));
    });
}

void IsometricPainter::block(Place3 corner, Place3 size, Color color, Surface surface) {
    const std::vector<Point> whole = {{0, 0}, {1, 0}, {1, 1}, {0, 1}};
    const Place3 up = {0, 0, size.z};
    face(plus(corner, {0, size.y, 0}), {size.x, 0, 0}, up, whole, color, surface, LEFT_LIGHT);
    // Starts at the front corner and runs back along y, so u grows from left to right in the
    // picture, as on the other wall.
    face(plus(corner, {size.x, size.y, 0}), {0, -size.y, 0}, up, whole, color, surface, RIGHT_LIGHT);
    face(plus(corner, {0, 0, size.z}), {size.x, 0, 0}, {0, size.y, 0}, whole, color, Surface::PLAIN, TOP_LIGHT);
}

void IsometricPainter::gableRoof(Place3 corner, Place3 size, Color color, Color gable, float overhang) {
    const Place3 from = plus(corner, {-overhang, -overhang, 0});
    const float sx = size.x + 2 * overhang;
    const float sy = size.y + 2 * overhang;
    face(plus(corner, {size.x, size.y, 0}), {0, -size.y, 0}, {0, 0, size.z}, {{0, 0}, {1, 0}, {0.5f, 1}}, gable,
         Surface::PLANKS, RIGHT_LIGHT);
    // Starts at the ridge and runs down to the eaves, so the rows of shingles count from the top.
    // The gable is drawn before it and stays flush with the wall, without the overhang.
    face(plus(from, {0, sy / 2, size.z}), {sx, 0, 0}, {0, sy / 2, -size.z}, {{0, 0}, {1, 0}, {1, 1}, {0, 1}}, color,
         Surface::SHINGLES, LEFT_LIGHT);
    face(plus(from, {0, sy / 2, size.z + 0.03f}), {sx, 0, 0}, {0, 0.05f, -0.03f}, {{0, 0}, {1, 0}, {1, 1}, {0, 1}},
         color, Surface::PLAIN, 1.5f);
}

void IsometricPainter::pyramidRoof(Place3 corner, Place3 size, Color color, float overhang) {
    const Place3 from = plus(corner, {-overhang, -overhang, 0});
    const float sx = size.x + 2 * overhang;
    const float sy = size.y + 2 * overhang;
    // The tip is the start and `across` only half a side, so the shares 1 and -1 reach the two
    // lower corners.
    face(plus(from, {sx / 2, sy / 2, size.z}), {sx / 2, 0, 0}, {0, sy / 2, -size.z}, {{0, 0}, {1, 1}, {-1, 1}}, color,
         Surface::SHINGLES, LEFT_LIGHT);
    face(plus(from, {sx / 2, sy / 2, size.z}), {0, sy / 2, 0}, {sx / 2, 0, -size.z}, {{0, 0}, {1, 1}, {-1, 1}}, color,
         Surface::SHINGLES, RIGHT_LIGHT);
}

void IsometricPainter::cylinder(Place3 foot, float radius, float height, Color color, Surface surface) {
    const Point low = project(foot);
    const Point high = project(plus(foot, {0, 0, height}));
    // A circle on the ground projects to an ellipse. Its widest point is at x = 0.707, y = -0.707
    // of the radius, which gives 1.414 * 0.87 = 1.23; the flat half is 1.414 * 0.48 = 0.68.
    const float wide = radius * 1.23f * _scale;
    const float flat = radius * 0.68f * _scale;
    const Mask wall = _canvas.shape([&](Pen& pen) {
        pen.box(low.x - wide, high.y, wide * 2, low.y - high.y).fill();
        pen.ellipse(low.x, low.y, wide, flat).fill();
    });
    _canvas.paint(wall, [&](float x, float y) {
        // Soft edge pixels can lie just outside the wall, where asin and the root below would have
        // no result.
        const float side = std::clamp((x - low.x) / wide, -0.999f, 0.999f);
        const float round = std::asin(side);
        // The foot hangs lower in the middle than at the sides. Measuring v from that curve bends
        // the rows of stones around the tower.
        const float drop = std::sqrt(1 - side * side) * flat;
        const float v = (low.y + drop - y) / _scale;
        return shade(color, (1.02f - 0.5f * side - 0.25f * side * side) * pattern(surface, round * radius, v));
    });
    _canvas.paint(_canvas.shape([&](Pen& pen) { pen.ellipse(high.x, high.y, wide, flat).fill(); }),
                  shade(color, TOP_LIGHT));
}

void IsometricPainter::cone(Place3 foot, float radius, float height, Color color) {
    const Point low = project(foot);
    const Point tip = project(plus(foot, {0, 0, height}));
    const float wide = radius * 1.23f * _scale;
    const float flat = radius * 0.68f * _scale;
    const Mask roof = _canvas.shape([&](Pen& pen) {
        pen.polygon({{low.x - wide, low.y}, tip, {low.x + wide, low.y}}).fill();
        pen.ellipse(low.x, low.y, wide, flat).fill();
    });
    _canvas.paint(roof, [&](float x, float y) {
        // The lower limit keeps the next line from dividing by zero at the tip. `height` must not
        // be 0, since it sets the divisor here.
        const float down = std::max(0.03f, (y - tip.y) / (low.y - tip.y));
        const float side = std::clamp((x - low.x) / (wide * down), -1.0f, 1.0f);
        return shade(color, (1.08f - 0.5f * side) * pattern(Surface::SHINGLES, side * 0.6f, down * height));
    });
}

void IsometricPainter::window(Place3 corner, Place3 size, bool isLeft, float along, float up, float width, float height,
                              Color light) {
    const Place3 side = isLeft ? Place3{1, 0, 0} : Place3{0, -1, 0};
    const Place3 start = isLeft ? plus(corner, {0, size.y, 0}) : plus(corner, {size.x, size.y, 0});
    const auto frame = [&](float grow, Color color, float brightness) {
        const float w = width + 2 * grow;
        // `along` counts from the wall's left end as seen in the picture, and `corner` and `size`
        // must be those of the block that carries the wall.
        const Place3 from = plus(start, {side.x * (along - w / 2), side.y * (along - w / 2), up - height / 2 - grow});
        face(from, {side.x * w, side.y * w, 0}, {0, 0, height + 2 * grow},
             {{0, 0}, {1, 0}, {1, 0.78f}, {0.5f, 1}, {0, 0.78f}}, color, Surface::PLAIN, brightness);
    };
    // The larger dark shape goes first; the opening then covers all but its border.
    frame(0.035f, rgb(0x2c1c10), 1);
    frame(0, light, 1.1f);
}

void IsometricPainter::flag(Place3 foot, float height, Color color, float wave) {
    const Point low = project(foot);
    const Point top = project(plus(foot, {0, 0, height}));
    const float size = height * _scale;
    const Mask pole = _canvas.shape(
        [&](Pen& pen) { pen.moveTo(low.x, low.y).lineTo(top.x, top.y).stroke(std::max(1.2f, size * 0.05f)); });
    _canvas.paint(pole, rgb(0x4a3018));
    const Mask cloth = _canvas.shape([&](Pen& pen) {
        // `wave` counts whole swings, so 0 and 1 give the same cloth and 0.25 the strongest sway.
        const float sway = std::sin(wave * 6.2832f) * size * 0.12f;
        const float reach = size * 0.62f;
        pen.moveTo(top.x, top.y)
            .curveTo(top.x + reach * 0.35f, top.y - sway, top.x + reach * 0.65f, top.y + sway, top.x + reach,
                     top.y + size * 0.12f);
        pen.lineTo(top.x + reach * 0.78f, top.y + size * 0.24f + sway * 0.4f)
            .lineTo(top.x + reach, top.y + size * 0.42f);
        // Runs back along the lower edge with the same signs of sway at the same places, so both
        // edges bend together.
        pen.curveTo(top.x + reach * 0.65f, top.y + size * 0.36f + sway, top.x + reach * 0.35f,
                    top.y + size * 0.36f - sway, top.x, top.y + size * 0.38f);
        pen.close().fill();
    });
    _canvas.outline(cloth, 0.8f, palette::INK.withAlpha(0.6f));
    _canvas.relief(cloth, makeMaterial(color, 0.1f), 1.5f);
}

}  // namespace artwork

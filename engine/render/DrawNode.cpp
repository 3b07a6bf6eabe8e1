/*
 * Turns shapes into coloured triangles when they are asked for, and only places and fades those
 * triangles when the node is drawn. Dots, lines and rectangles become corner lists that
 * drawPolygon cleans, fills and borders. Its smooth edges are bands one pixel wide across which
 * the alpha falls to zero. Shapes add up in _vertices and _indices in the order of the calls, with
 * 16-bit indices into one shared list, so drawPolygon checks the room before it adds anything.
 */
#include "engine/render/DrawNode.h"

#include <algorithm>
#include <numbers>
#include <numeric>

#include "engine/base/Director.h"
#include "engine/base/Log.h"

namespace engine {
namespace {

// Positive when b points to the left of a, which means a counter-clockwise turn. The sign decides
// both the winding and which corners are convex.
float cross(Vec2 a, Vec2 b) {
    return a.x * b.y - a.y * b.x;
}

// A zero vector stays zero instead of being divided by its length; drawLine relies on this to
// notice a line without length.
Vec2 normalise(Vec2 v) {
    const float length = v.length();
    return length > 0 ? v / length : Vec2();
}

// Counter-clockwise, without points that repeat their neighbour.
std::vector<Vec2> makeOutline(std::span<const Vec2> points) {
    std::vector<Vec2> outline;
    for (const Vec2 point : points) {
        if (outline.empty() || point != outline.back()) outline.push_back(point);
    }
    while (outline.size() > 1 && outline.front() == outline.back()) outline.pop_back();
    // The sum is twice the signed area. The clockwise square (0,0), (0,1), (1,1), (1,0) gives -2
    // and is reversed; getOutwards and forEachTriangle both need the counter-clockwise order.
    float area = 0;
    for (size_t i = 0; i < outline.size(); ++i) area += cross(outline[i], outline[(i + 1) % outline.size()]);
    if (area < 0) std::reverse(outline.begin(), outline.end());
    return outline;
}

// Where a point of the outline goes when each side moves outwards by one.
Vec2 getOutwards(std::span<const Vec2> outline, size_t i) {
    // Limits a sharp corner to 4 times the distance its sides move (1 / 0.25), since the exact
    // point would run off towards infinity as the angle closes.
    constexpr float SHARPEST = 0.25f;
    const size_t count = outline.size();
    const Vec2 before = normalise(outline[i] - outline[(i + count - 1) % count]);
    const Vec2 after = normalise(outline[(i + 1) % count] - outline[i]);
    const Vec2 sum = before + after;
    // When the outline turns straight back, the two directions cancel out and have no usable mean,
    // so the incoming one is taken.
    const Vec2 along = sum.length() > 0.001f ? normalise(sum) : before;
    const float cosine = along.x * after.x + along.y * after.y;
    // The right-hand side of the direction of travel is outside. Dividing by the cosine of half
    // the turn keeps the sides parallel: at the lower right corner of a square, before is (1,0)
    // and after (0,1), and the result is (1,-1), one step out from both sides.
    return Vec2{along.y, -along.x} / std::max(cosine, SHARPEST);
}

// Needs a counter-clockwise triangle. Points on an edge count as inside.
bool isInTriangle(Vec2 p, Vec2 a, Vec2 b, Vec2 c) {
    return cross(b - a, p - a) >= 0 && cross(c - b, p - b) >= 0 && cross(a - c, p - c) >= 0;
}

// Cuts off one corner after the other that holds no further point.
template <class Function>
void forEachTriangle(std::span<const Vec2> outline, Function function) {
    // Holds the indices of the corners not yet cut off, in outline order. The function receives
    // indices into the outline, not points, so that the caller can map them to its own vertices.
    std::vector<uint16_t> rest(outline.size());
    std::iota(rest.begin(), rest.end(), uint16_t{0});
    while (rest.size() >= 3) {
        const size_t count = rest.size();
        size_t ear = 0;
        for (; ear < count; ++ear) {
            const Vec2 a = outline[rest[(ear + count - 1) % count]];
            const Vec2 b = outline[rest[ear]];
            const Vec2 c = outline[rest[(ear + 1) % count]];
            // Skips corners that bend inwards or lie on a straight line; a triangle there would be
            // outside the outline or have no area.
            if (cross(b - a, c - b) <= 0) continue;
            const bool isFree = std::none_of(rest.begin(), rest.end(), [&](uint16_t i) {
                const Vec2 p = outline[i];
                // Points equal to a corner of the triangle are left out by position, not by index,
                // because an outline may touch the same point twice.
                return p != a && p != b && p != c && isInTriangle(p, a, b, c);
            });
            if (isFree) break;
        }
        // Outlines that cross themselves have no clean corner left; any one will do.
        ear %= count;
        function(rest[(ear + count - 1) % count], rest[ear], rest[(ear + 1) % count]);
        rest.erase(rest.begin() + static_cast<std::ptrdiff_t>(ear));
    }
}

Color4B fade(Color4B color, float strength) {
    color.a = static_cast<uint8_t>(static_cast<float>(color.a) * strength);
    return color;
}

// Half a screen pixel in points: 0.25 at 2 pixels per point. The scale is read when a shape is
// added, so the width of its soft edge is fixed from then on.
float getHalfPixel() {
    return 0.5f / std::max(Director::getInstance()->getPixelsPerPoint(), 0.1f);
}

}  // namespace

DrawNode* DrawNode::create() {
    return make<DrawNode>();
}

uint16_t DrawNode::addVertex(Vec2 point, Color4B color) {
    _vertices.push_back({point.x, point.y, 0, 0, color});
    return static_cast<uint16_t>(_vertices.size() - 1);
}

void DrawNode::addTriangle(uint16_t a, uint16_t b, uint16_t c) {
    _indices.insert(_indices.end(), {a, b, c});
}

void DrawNode::addBand(std::span<const Vec2> outline, float inner, Color4B innerColor, float outer,
                       Color4B outerColor) {
    // Vertices come in pairs, the inner one at first + 2 * i and the outer one right after it. The
    // triangles below count on this, and the modulo joins the last pair to the first.
    const auto first = static_cast<uint16_t>(_vertices.size());
    const size_t count = outline.size();
    for (size_t i = 0; i < count; ++i) {
        const Vec2 outwards = getOutwards(outline, i);
        addVertex(outline[i] + outwards * inner, innerColor);
        addVertex(outline[i] + outwards * outer, outerColor);
    }
    for (size_t i = 0; i < count; ++i) {
        const auto here = static_cast<uint16_t>(first + 2 * i);
        const auto next = static_cast<uint16_t>(first + 2 * ((i + 1) % count));
        addTriangle(here, static_cast<uint16_t>(here + 1), next);
        addTriangle(next, static_cast<uint16_t>(here + 1), static_cast<uint16_t>(next + 1));
    }
}

void DrawNode::drawPolygon(std::span<const Vec2> points, Color4B fill, float borderWidth, Color4B border) {
    const std::vector<Vec2> outline = makeOutline(points);
    // Inside, the edge's inner and outer line, and the border's four.
    if (outline.size() < 3 || _vertices.size() + 9 * outline.size() > MAXIMUM_VERTICES) {
        LOG_WARNING("A polygon of %zu points cannot be drawn", points.size());
        return;
    }

    const float soft = getHalfPixel();
    if (fill.a > 0) {
        const auto first = static_cast<uint16_t>(_vertices.size());
        // The fill is drawn half a pixel smaller than the outline, exactly to the inner line of
        // the band that follows. Its vertices keep the outline's order, so first plus an outline
        // index finds the right one.
        for (size_t i = 0; i < outline.size(); ++i) addVertex(outline[i] - getOutwards(outline, i) * soft, fill);
        forEachTriangle(outline, [&](uint16_t a, uint16_t b, uint16_t c) {
            addTriangle(static_cast<uint16_t>(first + a), static_cast<uint16_t>(first + b),
                        static_cast<uint16_t>(first + c));
        });
        // The faded colour keeps its red, green and blue, so only the alpha changes across the
        // edge.
        addBand(outline, -soft, fill, soft, fade(fill, 0));
    }
    if (borderWidth > 0 && border.a > 0) {
        // A line thinner than a pixel is as wide as one, but fainter.
        const float half = std::max(borderWidth / 2, soft);
        // With soft at 0.25, a border of 0.25 is drawn with half = 0.25 and strength 0.125 / 0.25
        // = 0.5. The middle band then has no width and the two soft ones meet on the outline.
        const Color4B color = fade(border, std::min(borderWidth / 2 / soft, 1.0f));
        addBand(outline, -half - soft, fade(color, 0), -half + soft, color);
        addBand(outline, -half + soft, color, half - soft, color);
        addBand(outline, half - soft, color, half + soft, fade(color, 0));
    }
}

void DrawNode::drawDot(Vec2 centre, float radius, Color4B color) {
    // Written as a negation so that a radius that is not a number is refused as well.
    if (!(radius > 0)) return;
    // Corners grow with the root of the radius: 24 at radius 4, and the limit of 96 from radius 64
    // on.
    const int corners = std::clamp(static_cast<int>(std::sqrt(radius) * 12), 8, 96);
    std::vector<Vec2> points(corners);
    for (int i = 0; i < corners; ++i) {
        const float angle = 2 * std::numbers::pi_v<float> * static_cast<float>(i) / static_cast<float>(corners);
        points[i] = centre + Vec2{std::cos(angle), std::sin(angle)} * radius;
    }
    drawPolygon(points, color);
}

void DrawNode::drawLine(Vec2 from, Vec2 to, float width, Color4B color) {
    const float soft = getHalfPixel();
    const Vec2 along = normalise(to - from);
    const Vec2 side = Vec2{-along.y, along.x} * std::max(width / 2, soft);
    if (along == Vec2()) return;
    const Vec2 corners[] = {from - side, to - side, to + side, from + side};
    // The rectangle is at least a pixel wide, so a thinner line loses strength instead. A width of
    // 0 leaves no alpha, and drawPolygon then adds nothing.
    drawPolygon(corners, fade(color, std::clamp(width / 2 / soft, 0.0f, 1.0f)));
}

void DrawNode::drawRect(Rect rect, Color4B fill, float borderWidth, Color4B border) {
    const Vec2 corners[] = {
        {rect.minX(), rect.minY()}, {rect.maxX(), rect.minY()}, {rect.maxX(), rect.maxY()}, {rect.minX(), rect.maxY()}};
    drawPolygon(corners, fill, borderWidth, border);
}

void DrawNode::draw(Renderer& renderer, const Transform& toStage) {
    if (_vertices.empty() || getOpacity() == 0) return;
    // Works on a copy, because _vertices must stay in the node's points for the next frame.
    // Keeping the copy as a member lets its memory be used again.
    _placed = _vertices;
    for (Vertex& vertex : _placed) {
        const Vec2 point = toStage.apply({vertex.x, vertex.y});
        vertex.x = point.x;
        vertex.y = point.y;
        vertex.color.a = static_cast<uint8_t>(vertex.color.a * getOpacity() / 255);
    }
    renderer.drawTriangles(nullptr, _placed, _indices);
}

}  // namespace engine

/*
 * Small value types for points, sizes, rectangles, colours and affine maps, copied freely and
 * owning nothing. A point and a size make up a Rect, and a Transform carries a point or a whole
 * Rect from one coordinate space to another. Transforms chain by multiplication, where the
 * right-hand one acts first, and the inverse leads back again. Equality compares the fields
 * exactly, without a tolerance, so two float results that ought to agree may still differ.
 */
#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace engine {

// A point or a direction, in design points; y grows upwards.
struct Vec2 {
    float x = 0;
    float y = 0;

    constexpr Vec2 operator+(Vec2 other) const { return {x + other.x, y + other.y}; }
    constexpr Vec2 operator-(Vec2 other) const { return {x - other.x, y - other.y}; }
    constexpr Vec2 operator-() const { return {-x, -y}; }
    constexpr Vec2 operator*(float factor) const { return {x * factor, y * factor}; }
    constexpr Vec2 operator/(float divisor) const { return {x / divisor, y / divisor}; }
    constexpr Vec2& operator+=(Vec2 other) { return *this = *this + other; }
    constexpr Vec2& operator-=(Vec2 other) { return *this = *this - other; }
    constexpr bool operator==(const Vec2&) const = default;

    // The hypot function avoids the overflow that squaring large coordinates by hand could cause.
    float length() const { return std::hypot(x, y); }
    float distance(Vec2 other) const { return (*this - other).length(); }
};

struct Size {
    float width = 0;
    float height = 0;

    constexpr Size operator*(float factor) const { return {width * factor, height * factor}; }
    constexpr Size operator/(float divisor) const { return {width / divisor, height / divisor}; }
    constexpr bool operator==(const Size&) const = default;
};

// With a size that is not negative, the origin is the lower left corner, as y grows upwards.
// Nothing here turns a negative size around: maxX() would then lie left of minX() and contains()
// would fail for every point.
struct Rect {
    Vec2 origin;
    Size size;

    constexpr Rect() = default;
    constexpr Rect(Vec2 origin_, Size size_) : origin(origin_), size(size_) {}
    constexpr Rect(float x, float y, float width, float height) : origin{x, y}, size{width, height} {}

    constexpr float minX() const { return origin.x; }
    constexpr float minY() const { return origin.y; }
    constexpr float midX() const { return origin.x + size.width / 2; }
    constexpr float midY() const { return origin.y + size.height / 2; }
    constexpr float maxX() const { return origin.x + size.width; }
    constexpr float maxY() const { return origin.y + size.height; }
    // All four edges count as inside, so a point on the border shared by two neighbours belongs to
    // both.
    constexpr bool contains(Vec2 point) const {
        return point.x >= minX() && point.x <= maxX() && point.y >= minY() && point.y <= maxY();
    }
    // Rectangles that only touch at an edge or a corner intersect too, in keeping with contains().
    constexpr bool intersects(const Rect& other) const {
        return minX() <= other.maxX() && other.minX() <= maxX() && minY() <= other.maxY() && other.minY() <= maxY();
    }
    constexpr bool operator==(const Rect&) const = default;
};

struct Color3B {
    uint8_t r = 255;
    uint8_t g = 255;
    uint8_t b = 255;

    constexpr bool operator==(const Color3B&) const = default;
};

struct Color4B {
    uint8_t r = 255;
    uint8_t g = 255;
    uint8_t b = 255;
    uint8_t a = 255;

    constexpr Color4B() = default;
    constexpr Color4B(uint8_t r_, uint8_t g_, uint8_t b_, uint8_t a_ = 255) : r(r_), g(g_), b(b_), a(a_) {}
    // Not explicit, so a Color3B can stand wherever a Color4B is expected and comes out opaque.
    constexpr Color4B(Color3B color, uint8_t alpha = 255) : r(color.r), g(color.g), b(color.b), a(alpha) {}
    constexpr bool operator==(const Color4B&) const = default;
};

inline constexpr Color3B WHITE{255, 255, 255};
inline constexpr Color3B BLACK{0, 0, 0};

// How drawn pixels mix with those already there.
enum class Blend : uint8_t { Alpha, Additive, Multiply, Screen, None };

enum class HAlign : uint8_t { Left, Center, Right };
enum class VAlign : uint8_t { Top, Center, Bottom };

// Maps a node's points to those of its parent or of the stage: x' = a x + c y + tx, y' = b x + d y + ty.
struct Transform {
    // The defaults form the identity, which leaves points where they are.
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

    constexpr Vec2 apply(Vec2 p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    // The upright rectangle around a mapped one.
    constexpr Rect apply(const Rect& rect) const {
        // The corner is mapped as a point, the two edges as directions without tx and ty. Negative
        // parts of an edge pull the minimum down, and absolute parts add up to the size. A quarter
        // turn (a=0, b=1, c=-1, d=0) of a 4 by 2 rectangle at the origin gives side (0, 4) and
        // rise (-2, 0), hence origin (-2, 0) and size 2 by 4.
        const Vec2 corner = apply(rect.origin);
        const Vec2 side{a * rect.size.width, b * rect.size.width};
        const Vec2 rise{c * rect.size.height, d * rect.size.height};
        return {corner.x + std::min(side.x, 0.0f) + std::min(rise.x, 0.0f),
                corner.y + std::min(side.y, 0.0f) + std::min(rise.y, 0.0f),
                std::max(side.x, -side.x) + std::max(rise.x, -rise.x),
                std::max(side.y, -side.y) + std::max(rise.y, -rise.y)};
    }
    // Joins two transforms: first `inner`, then this one.
    constexpr Transform operator*(const Transform& inner) const {
        // The order matters: doubling after a shift by 5 gives tx = 2 * 5 = 10, while shifting
        // after doubling leaves tx = 5.
        return {a * inner.a + c * inner.b, b * inner.a + d * inner.b,        a * inner.c + c * inner.d,
                b * inner.c + d * inner.d, a * inner.tx + c * inner.ty + tx, b * inner.tx + d * inner.ty + ty};
    }
    // The way back. A flattened node has none: its points all map to the origin.
    constexpr Transform inverse() const {
        // The determinant is the factor by which areas grow; at 0 the division below would have no
        // finite result.
        const float det = a * d - b * c;
        if (det == 0) return {0, 0, 0, 0, 0, 0};
        return {d / det, -b / det, -c / det, a / det, (c * ty - d * tx) / det, (b * tx - a * ty) / det};
    }
    constexpr bool operator==(const Transform&) const = default;
};

}  // namespace engine

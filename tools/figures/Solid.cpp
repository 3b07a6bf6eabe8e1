/*
 * Measures how far a point is from a simple body, negative inside, and how bright its masonry is
 * there. Both undo the solid's place first, so the formulas work in the body's own space, where y
 * is its axis or height. Middle and reach describe a ball that must hold the whole body, since
 * callers skip solids by it. A new form therefore needs its own case in the distance and the
 * reach, and in the middle if it stands on y = 0.
 */
#include "Solid.h"

#include "artwork/Noise.h"

namespace figures {
namespace {

// Scales space until the body is a ball of radius 1, then divides by the slope of that scaling to
// get back to real lengths. It is exact on the axes: radii 1, 2, 1 and a point at y = 4 give k = 2
// and 2 * 1 / 1 = 2. The branch for small k also keeps the middle from dividing zero by zero. No
// radius may be 0.
float distanceToBall(Vector p, Vector radii) {
    const Vector a{p.x / radii.x, p.y / radii.y, p.z / radii.z};
    const Vector b{a.x / radii.x, a.y / radii.y, a.z / radii.z};
    const float k = length(a);
    // Inside, the estimate turns round near the middle, where the smallest radius is close enough.
    if (k < 0.3f) return -std::min({radii.x, radii.y, radii.z}) * (1 - k);
    return k * (k - 1) / length(b);
}

// The box is shrunk by `round` and the result grown again, so the faces stay at `half`. With half
// 1 and round 0.2, x = 1.5 gives q.x = 0.7 and a distance of 0.5.
float distanceToBox(Vector p, Vector half, float round) {
    const Vector q{std::abs(p.x) - half.x + round, std::abs(p.y) - half.y + round, std::abs(p.z) - half.z + round};
    const Vector outside{std::max(q.x, 0.0f), std::max(q.y, 0.0f), std::max(q.z, 0.0f)};
    return length(outside) + std::min(std::max({q.x, q.y, q.z}), 0.0f) - round;
}

// The skin that two balls and the cone between them form.
float distanceToRod(Vector p, float height, float lower, float upper) {
    // Sine and cosine of the side's slope: height 1 with radii 0.8 and 0.2 gives 0.6 and 0.8. The
    // root is held at 0 or more for radii that differ by more than the height.
    const float b = (lower - upper) / height;
    const float a = std::sqrt(std::max(1 - b * b, 0.0f));
    const float r = std::sqrt(p.x * p.x + p.z * p.z);
    // The position along the slanted side; before its start the lower ball is nearest, past its
    // end the upper one.
    const float k = a * p.y - b * r;
    if (k < 0) return std::sqrt(r * r + p.y * p.y) - lower;
    if (k > a * height) return std::sqrt(r * r + (p.y - height) * (p.y - height)) - upper;
    return r * a + p.y * b - lower;
}

float distanceToCone(Vector p, float height, float lower, float upper, float round) {
    // Works from half the height, with everything shrunk by `round`, which the last line adds
    // back.
    const float h = height / 2 - round, r1 = lower - round, r2 = upper - round;
    const float x = std::sqrt(p.x * p.x + p.z * p.z), y = p.y - height / 2;
    const float capX = x - std::min(x, y < 0 ? r1 : r2), capY = std::abs(y) - h;
    const float sideX = r2 - r1, sideY = 2 * h;
    // The nearest place on the slanted side, from 0 at the upper rim to 1 at the lower.
    const float t = std::clamp(((r2 - x) * sideX + (h - y) * sideY) / (sideX * sideX + sideY * sideY), 0.0f, 1.0f);
    const float edgeX = x - r2 + sideX * t, edgeY = y - h + sideY * t;
    // A point is inside only if it is within both the side and the ends.
    const float sign = edgeX < 0 && capY < 0 ? -1.0f : 1.0f;
    return sign * std::sqrt(std::min(capX * capX + capY * capY, edgeX * edgeX + edgeY * edgeY)) - round;
}

// Ends are upright when `inset` is 0, and lean inwards by that much otherwise.
float distanceToRoof(Vector p, Vector size, float inset) {
    // Distance to a plane that starts at `edge` on the ground and has moved inwards by `lean` at
    // full height. With height 3 and lean 4, a point 3 above the edge is 12 / 5 = 2.4 outside.
    const auto side = [&](float away, float edge, float lean) {
        return ((away - edge) * size.y + p.y * lean) / std::hypot(size.y, lean);
    };
    return std::max({-p.y, side(std::abs(p.z), size.z, size.z), side(std::abs(p.x), size.x, inset)});
}

// 0 in the joint at either end of a part that is 1 long.
float joint(float value, float width) {
    const float part = value - std::floor(value);
    return smooth(0, width, std::min(part, 1 - part));
}

// `u` runs along the rows, `v` up.
float toneOf(Masonry masonry, float u, float v) {
    const float row = std::floor(v);
    // Even rows shift by half a part, so that joints do not line up. The sign is dropped because
    // fmod would keep it for rows below 0.
    const float shifted = u + (std::fmod(std::abs(row), 2.0f) < 0.5f ? 0.5f : 0);
    // Rounding down gives one value for the whole stone or tile.
    const float own = artwork::noise(std::floor(shifted) * 5.3f, row * 3.1f, 11) - 0.5f;
    switch (masonry) {
        case Masonry::BRICKS:
            return (1.04f + 0.4f * own) * (0.7f + 0.3f * joint(shifted, 0.1f) * joint(v, 0.18f));
        case Masonry::BOARDS:
            // Boards have no end joints; their tone drifts along the row instead.
            return (1.04f + 0.34f * (artwork::noise(row * 3.7f, u * 0.3f, 12) - 0.5f)) *
                   (0.66f + 0.34f * joint(v, 0.16f));
        case Masonry::TILES:
            // Each tile darkens from 1.1 at its lower edge to 0.8 where the next row begins.
            return (1.02f + 0.36f * own) * (1.1f - 0.3f * (v - row)) * (0.78f + 0.22f * joint(shifted, 0.12f));
        case Masonry::NONE:
            break;
    }
    return 1;
}

}  // namespace

float Solid::distance(Vector point) const {
    const Vector p = place.turn.back(point - place.at);
    switch (form) {
        case Form::BALL:
            return distanceToBall(p, size);
        case Form::BOX:
            return distanceToBox(p, size, round);
        case Form::ROD:
            return distanceToRod(p, size.y, size.x, size.z);
        case Form::CONE:
            return distanceToCone(p, size.y, size.x, size.z, round);
        case Form::RING: {
            const float r = std::sqrt(p.x * p.x + p.z * p.z) - size.x;
            // Height is stretched by size.z before measuring, so a flattened ring must be scaled
            // back or the distance would come out too long. With size.z 0.5 and thickness 0.2, a
            // point 0.3 above the circle gives (0.6 - 0.2) * 0.5 = 0.2.
            return (std::sqrt(r * r + p.y * p.y / (size.z * size.z)) - size.y) * std::min(size.z, 1.0f);
        }
        case Form::ROOF:
            return distanceToRoof(p, size, 0);
        case Form::TENT:
            return distanceToRoof(p, size, size.x);
    }
    return 0;
}

float Solid::toneAt(Vector point, Vector normal) const {
    if (surface.masonry == Masonry::NONE) return 1;
    constexpr float ROW = 0.15f, PART = 0.24f;
    const Vector p = place.turn.back(point - place.at), n = place.turn.back(normal);
    const bool isRound = form == Form::ROD || form == Form::CONE || form == Form::BALL;
    const bool isFlat = std::abs(n.y) > 0.95f;
    // On round sides the angle times the radius gives a length, so parts keep their width on thick
    // and thin bodies alike. Flat ends and straight walls use plain coordinates.
    const float along = isRound && !isFlat              ? std::atan2(p.z, p.x) * std::max(size.x, size.z)
                        : std::abs(n.x) > std::abs(n.z) ? p.z
                                                        : p.x;
    return toneOf(surface.masonry, along / PART, (isFlat ? p.z : p.y) / ROW);
}

Vector Solid::getMiddle() const {
    const bool standsUp = form == Form::ROD || form == Form::CONE || form == Form::ROOF || form == Form::TENT;
    return standsUp ? place * Vector{0, size.y / 2, 0} : place.at;
}

float Solid::getReach() const {
    switch (form) {
        case Form::BALL:
            return std::max({size.x, size.y, size.z});
        case Form::BOX:
            return length(size);
        case Form::ROD:
            return size.y / 2 + std::max(size.x, size.z);
        case Form::CONE:
            return std::hypot(size.y / 2, std::max(size.x, size.z));
        case Form::RING:
            // A size.z above 1 makes the ring taller, while one below 1 leaves its width as it is.
            return size.x + size.y * std::max(size.z, 1.0f);
        case Form::ROOF:
        case Form::TENT:
            return length({size.x, size.y / 2, size.z});
    }
    return 0;
}

}  // namespace figures

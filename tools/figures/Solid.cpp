#include "Solid.h"

namespace figures {
namespace {

float distanceToBall(Vector p, Vector radii) {
    const Vector a{p.x / radii.x, p.y / radii.y, p.z / radii.z};
    const Vector b{a.x / radii.x, a.y / radii.y, a.z / radii.z};
    const float k = length(a);
    // Inside, the estimate turns round near the middle, where the smallest radius is close enough.
    if (k < 0.3f) return -std::min({radii.x, radii.y, radii.z}) * (1 - k);
    return k * (k - 1) / length(b);
}

float distanceToBox(Vector p, Vector half, float round) {
    const Vector q{std::abs(p.x) - half.x + round, std::abs(p.y) - half.y + round, std::abs(p.z) - half.z + round};
    const Vector outside{std::max(q.x, 0.0f), std::max(q.y, 0.0f), std::max(q.z, 0.0f)};
    return length(outside) + std::min(std::max({q.x, q.y, q.z}), 0.0f) - round;
}

// The skin that two balls and the cone between them form.
float distanceToRod(Vector p, float height, float lower, float upper) {
    const float b = (lower - upper) / height;
    const float a = std::sqrt(std::max(1 - b * b, 0.0f));
    const float r = std::sqrt(p.x * p.x + p.z * p.z);
    const float k = a * p.y - b * r;
    if (k < 0) return std::sqrt(r * r + p.y * p.y) - lower;
    if (k > a * height) return std::sqrt(r * r + (p.y - height) * (p.y - height)) - upper;
    return r * a + p.y * b - lower;
}

float distanceToCone(Vector p, float height, float lower, float upper, float round) {
    const float h = height / 2 - round, r1 = lower - round, r2 = upper - round;
    const float x = std::sqrt(p.x * p.x + p.z * p.z), y = p.y - height / 2;
    const float capX = x - std::min(x, y < 0 ? r1 : r2), capY = std::abs(y) - h;
    const float sideX = r2 - r1, sideY = 2 * h;
    const float t = std::clamp(((r2 - x) * sideX + (h - y) * sideY) / (sideX * sideX + sideY * sideY), 0.0f, 1.0f);
    const float edgeX = x - r2 + sideX * t, edgeY = y - h + sideY * t;
    const float sign = edgeX < 0 && capY < 0 ? -1.0f : 1.0f;
    return sign * std::sqrt(std::min(capX * capX + capY * capY, edgeX * edgeX + edgeY * edgeY)) - round;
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
            return (std::sqrt(r * r + p.y * p.y / (size.z * size.z)) - size.y) * std::min(size.z, 1.0f);
        }
    }
    return 0;
}

Vector Solid::getMiddle() const {
    const bool standsUp = form == Form::ROD || form == Form::CONE;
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
            return size.x + size.y * std::max(size.z, 1.0f);
    }
    return 0;
}

}  // namespace figures

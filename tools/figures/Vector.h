#pragma once

#include <algorithm>
#include <cmath>

namespace figures {

struct Vector {
    float x = 0, y = 0, z = 0;

    constexpr Vector operator+(Vector b) const { return {x + b.x, y + b.y, z + b.z}; }
    constexpr Vector operator-(Vector b) const { return {x - b.x, y - b.y, z - b.z}; }
    constexpr Vector operator*(float f) const { return {x * f, y * f, z * f}; }
    constexpr Vector operator*(Vector b) const { return {x * b.x, y * b.y, z * b.z}; }
};

constexpr float dot(Vector a, Vector b) {
    return a.x * b.x + a.y * b.y + a.z * b.z;
}
inline float length(Vector a) {
    return std::sqrt(dot(a, a));
}
inline Vector normalize(Vector a) {
    return a * (1 / std::max(length(a), 1e-6f));
}
constexpr Vector mix(Vector a, Vector b, float t) {
    return a + (b - a) * t;
}

// From 0 to 1 while the value goes from one bound to the other, without a kink at either.
inline float smooth(float from, float to, float value) {
    const float t = std::clamp((value - from) / (to - from), 0.0f, 1.0f);
    return t * t * (3 - 2 * t);
}

// A rotation, as the three directions that the axes turn to.
struct Turn {
    Vector x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1};

    constexpr Vector operator*(Vector v) const { return x * v.x + y * v.y + z * v.z; }
    constexpr Turn operator*(const Turn& b) const { return {*this * b.x, *this * b.y, *this * b.z}; }
    // Undoes the rotation.
    constexpr Vector back(Vector v) const { return {dot(x, v), dot(y, v), dot(z, v)}; }
};

// Degrees about x, then z, then y.
inline Turn turnBy(Vector degrees) {
    const Vector r = degrees * 0.017453293f;
    const Turn x{{1, 0, 0}, {0, std::cos(r.x), std::sin(r.x)}, {0, -std::sin(r.x), std::cos(r.x)}};
    const Turn y{{std::cos(r.y), 0, -std::sin(r.y)}, {0, 1, 0}, {std::sin(r.y), 0, std::cos(r.y)}};
    const Turn z{{std::cos(r.z), std::sin(r.z), 0}, {-std::sin(r.z), std::cos(r.z), 0}, {0, 0, 1}};
    return y * z * x;
}

// The rotation that turns the y axis to a direction.
inline Turn turnUpTo(Vector direction) {
    const Vector y = normalize(direction);
    const Vector side = std::abs(y.z) < 0.9f ? Vector{0, 0, 1} : Vector{1, 0, 0};
    const Vector x = normalize({y.y * side.z - y.z * side.y, y.z * side.x - y.x * side.z, y.x * side.y - y.y * side.x});
    return {x, y, {x.y * y.z - x.z * y.y, x.z * y.x - x.x * y.z, x.x * y.y - x.y * y.x}};
}

// Where something stands and how it is turned.
struct Place {
    Vector at;
    Turn turn;

    constexpr Vector operator*(Vector v) const { return at + turn * v; }
    constexpr Place operator*(const Place& b) const { return {*this * b.at, turn * b.turn}; }
};

}  // namespace figures

/*
 * A plain colour value and the arithmetic that gradients, materials and the palette are built on.
 * Each function returns a new value and leaves its arguments alone, and being constexpr they can
 * build the palette at compile time.
 */
#pragma once

#include <algorithm>
#include <cstdint>

namespace artwork {

// A colour with straight (not premultiplied) alpha; every part runs from 0 to 1.
struct Color {
    float r = 0, g = 0, b = 0, a = 1;

    constexpr Color withAlpha(float alpha) const { return {r, g, b, alpha}; }
};

// The upper eight bits of the number are ignored; alpha comes from its own argument. 0xff8a2a
// gives 1, 0.54 and 0.16.
constexpr Color rgb(uint32_t hex, float alpha = 1) {
    return {((hex >> 16) & 255) / 255.0f, ((hex >> 8) & 255) / 255.0f, (hex & 255) / 255.0f, alpha};
}

// Does not clamp t, so values outside 0 to 1 overshoot the two colours; callers clamp where that
// matters.
constexpr Color mix(Color from, Color to, float t) {
    return {from.r + (to.r - from.r) * t, from.g + (to.g - from.g) * t, from.b + (to.b - from.b) * t,
            from.a + (to.a - from.a) * t};
}

// Brighter (above 1) or darker, with the same alpha.
constexpr Color shade(Color color, float factor) {
    return {std::min(color.r * factor, 1.0f), std::min(color.g * factor, 1.0f), std::min(color.b * factor, 1.0f),
            color.a};
}

constexpr float clamp01(float value) {
    return std::clamp(value, 0.0f, 1.0f);
}

// The ends must differ. Between 0 and 1 the value 0.25 gives 0.156, a slow start that mirrors the
// slow end.
constexpr float smoothstep(float from, float to, float value) {
    const float t = clamp01((value - from) / (to - from));
    return t * t * (3 - 2 * t);
}

// The colours that the whole interface shares.
namespace palette {
constexpr Color WHITE = rgb(0xffffff);
constexpr Color BLACK = rgb(0x000000);
constexpr Color INK = rgb(0x0b0b10);
constexpr Color NIGHT = rgb(0x171922);
constexpr Color SLATE = rgb(0x2a2d3a);
constexpr Color STONE = rgb(0x5b5d68);
constexpr Color MIST = rgb(0xb5b6bf);
constexpr Color PARCHMENT = rgb(0xd9cba8);
constexpr Color GOLD = rgb(0xffd200);
constexpr Color EMBER = rgb(0xff8a2a);
constexpr Color BLOOD = rgb(0xa81f1a);
constexpr Color FOREST = rgb(0x3f8f3a);
constexpr Color SEA = rgb(0x2c6fb8);
constexpr Color ARCANE = rgb(0x8a4fd0);
}  // namespace palette

}  // namespace artwork

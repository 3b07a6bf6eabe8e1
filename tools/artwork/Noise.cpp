/*
 * Turns seeds and positions into numbers that repeat exactly, by wrapping 32-bit arithmetic.
 * Random walks through a sequence, so the order of its calls matters, while the noise functions
 * keep no state and depend on their arguments alone. Both clouds and ridges stack layers of noise,
 * which blends hashed values from the four corners of a cell.
 */
#include "Noise.h"

#include <cmath>

namespace artwork {
namespace {

float latticeValue(int x, int y, uint32_t seed) {
    uint32_t h = static_cast<uint32_t>(x) * 374761393u + static_cast<uint32_t>(y) * 668265263u + seed * 2246822519u;
    h = (h ^ (h >> 13)) * 1274126177u;
    h ^= h >> 16;
    return static_cast<float>(h & 0xffffff) / 16777215.0f;
}

}  // namespace

float Random::unit() {
    _state = _state * 747796405u + 2891336453u;
    const uint32_t word = ((_state >> ((_state >> 28) + 4)) ^ _state) * 277803737u;
    // 24 bits fit a float exactly and the divisor is one more than their maximum, so the result
    // stays below 1.
    return static_cast<float>(((word >> 22) ^ word) & 0xffffff) / 16777216.0f;
}

uint32_t hashOf(std::string_view text) {
    uint32_t hash = 2166136261u;
    // Without the cast, bytes above 127 would turn negative where char is signed and change the
    // hash.
    for (const char c : text) hash = (hash ^ static_cast<uint8_t>(c)) * 16777619u;
    return hash;
}

float noise(float x, float y, uint32_t seed) {
    const float cellX = std::floor(x);
    const float cellY = std::floor(y);
    const int ix = static_cast<int>(cellX);
    const int iy = static_cast<int>(cellY);
    float fx = x - cellX;
    float fy = y - cellY;
    // Flattens the blend at both ends, so that no crease shows where cells meet: 0.25 becomes
    // 0.156.
    fx = fx * fx * (3 - 2 * fx);
    fy = fy * fy * (3 - 2 * fy);
    const float top = latticeValue(ix, iy, seed) * (1 - fx) + latticeValue(ix + 1, iy, seed) * fx;
    const float bottom = latticeValue(ix, iy + 1, seed) * (1 - fx) + latticeValue(ix + 1, iy + 1, seed) * fx;
    return top * (1 - fy) + bottom * fy;
}

float clouds(float x, float y, uint32_t seed, int octaves) {
    float sum = 0;
    float weight = 0.5f;
    float total = 0;
    for (int i = 0; i < octaves; ++i) {
        sum += weight * noise(x, y, seed + static_cast<uint32_t>(i));
        total += weight;
        weight *= 0.5f;
        // Turning each octave hides the grid.
        const float turned = x * 1.6f + y * 1.2f;
        y = y * 1.6f - x * 1.2f;
        x = turned;
    }
    return sum / total;
}

float ridges(float x, float y, uint32_t seed, int octaves) {
    float sum = 0;
    float weight = 0.5f;
    float total = 0;
    for (int i = 0; i < octaves; ++i) {
        // Noise of 0.5 gives the crest, 1, and both extremes give 0; squaring narrows it, as 0.4
        // gives 0.8 and then 0.64.
        const float crest = 1 - std::fabs(noise(x, y, seed + static_cast<uint32_t>(i)) * 2 - 1);
        sum += weight * crest * crest;
        total += weight;
        weight *= 0.5f;
        const float turned = x * 1.6f + y * 1.2f;
        y = y * 1.6f - x * 1.2f;
        x = turned;
    }
    return sum / total;
}

}  // namespace artwork

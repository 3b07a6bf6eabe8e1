#pragma once

#include <cstdint>
#include <string_view>

namespace artwork {

// Numbers that look random but are the same on every machine.
class Random {
public:
    explicit Random(uint32_t seed) : _state(seed * 747796405u + 2891336453u) {}

    float unit();
    float between(float low, float high) { return low + (high - low) * unit(); }
    // From 0 to `count` - 1.
    int below(int count) { return static_cast<int>(unit() * static_cast<float>(count)); }

private:
    uint32_t _state;
};

uint32_t hashOf(std::string_view text);

// Smooth noise from 0 to 1 with features about one unit wide.
float noise(float x, float y, uint32_t seed);

// Several octaves of noise, as in clouds and rock; from 0 to 1.
float clouds(float x, float y, uint32_t seed, int octaves = 5);

// Like clouds, but with sharp crests, as in mountains and cracks.
float ridges(float x, float y, uint32_t seed, int octaves = 5);

}  // namespace artwork

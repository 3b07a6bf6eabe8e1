#pragma once

#include <cmath>
#include <cstdint>
#include <string>

namespace artwork {

// A point of a cell, from -1 to 1 both ways, y down, at a moment from 0 to 1.
struct Spot {
    float x, y, time;
    uint32_t seed;

    float radius() const { return std::hypot(x, y); }
    float angle() const { return std::atan2(y, x); }
};

// How bright something made of light is there: 0 is clear, above 2 it is white.
using Light = float (*)(const Spot& spot);

// Throws std::invalid_argument when there is no light of that name.
Light findLight(const std::string& name);

}  // namespace artwork

#pragma once

#include <functional>

#include "Canvas.h"

namespace artwork {

// Land seen from above.
struct Terrain {
    // Height at a pixel: above 0 is land, 1 a high peak, below 0 water.
    std::function<float(float x, float y)> height;
    // The ground's colour at a pixel of that height.
    std::function<Color(float x, float y, float height)> color;
    Color sea = rgb(0x1d4a6a);
    float steepness = 60;
};

// Draws land with slopes in light and shadow, a pale shore, and water that darkens with its depth.
void paintTerrain(Canvas& canvas, const Terrain& terrain);

// The four parts of the world, in the order of the chapters.
struct Region {
    float x, y;  // where its name stands, as shares of the world map, y down
    Color low, high;
    const char* landmarks[6];  // models, the common ones more than once
};
constexpr int REGION_COUNT = 4;
const Region& getRegion(int chapter);

}  // namespace artwork

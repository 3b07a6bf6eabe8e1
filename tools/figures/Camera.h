#pragma once

#include "Solid.h"
#include "artwork/Image.h"

namespace figures {

// Looks at the figures without perspective, as all pictures of the game do.
struct Camera {
    int width = 64;  // of the picture, in pixels
    int height = 64;
    float zoom = 10;                   // pixels a unit
    float originX = 32, originY = 32;  // the pixel where the point (0, 0, 0) lies
    float yaw = 0;                     // degrees that the figure has turned away from us, to its left
    float tilt = 12;                   // degrees that we look down
    // The sun casts shadows, on the ground too, and what glows lights up its surroundings.
    bool isOutdoors = false;
};

// Draws the solids as painted clay: soft light from the upper left, dark outlines, a clear background.
artwork::Image photograph(const Solids& solids, const Camera& camera);

}  // namespace figures

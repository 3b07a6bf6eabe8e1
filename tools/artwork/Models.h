#pragma once

#include <istream>
#include <string>

#include "Canvas.h"

namespace artwork {

// Reads clay models; data/figures/README.md explains their lines. Throws std::runtime_error that names file and line.
void readModels(std::istream& input, const std::string& name);

// How a model stands in its picture.
struct ModelView {
    float zoom = 47;        // pixels a unit
    float foot = 0.69f;     // how far down its ground lies, as a share of the picture
    float yaw = -40;        // its front looks to the lower left
    float tilt = 32;        // degrees that we look down
    bool hasGround = true;  // on which it throws its shadow
    std::string movement;   // none: it stands still
    float moment = 0;       // of the movement, from 0 to 1
};

// In the light of the village, and from its angle unless told otherwise. Throws std::invalid_argument.
void drawModel(Canvas& canvas, const std::string& model, const ModelView& view);

}  // namespace artwork

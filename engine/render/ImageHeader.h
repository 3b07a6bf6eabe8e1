#pragma once

#include <string>

#include "engine/render/Texture.h"

namespace engine {

// The size of a picture file without its pixels; empty when it is no picture.
Image readImageSize(const std::string& path);

}  // namespace engine

#pragma once

#include <string>
#include <string_view>

#include "engine/base/Types.h"
#include "lib/Game.h"

namespace game {

// Reads a colour as the game data writes it: "r:g:b".
Color3B parseColour(std::string_view text);
// The pixel at a point of a picture, counted from the top; nothing outside of it.
Color4B pixelAt(const std::string& picture, Vec2 point, float scale);

}  // namespace game

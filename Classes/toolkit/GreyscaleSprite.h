#pragma once

#include <string>

#include "engine/render/Sprite.h"
#include "lib/Game.h"

namespace game {

// A picture without its colours: a locked skill, a member who is away. Null for a missing downloaded picture.
Sprite* makeGreyscaleSprite(const std::string& picture);

}  // namespace game

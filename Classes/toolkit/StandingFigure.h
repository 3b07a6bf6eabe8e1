#pragma once

#include "lib/Game.h"

namespace engine {
class Sprite;
}

namespace game {

class JobSkin;

// A character as it stands and breathes, seen from the front. Null without a skin.
Sprite* makeStandingFigure(const JobSkin* skin);

}  // namespace game

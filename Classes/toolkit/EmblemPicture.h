#pragma once

#include "lib/Game.h"

namespace engine {
class Sprite;
}

namespace game {

struct Emblem;
class Guild;

// The empty emblem while a part is missing.
Sprite* makeEmblemPicture(const Emblem& emblem);
// The emblem of a guild; the empty one of none.
Sprite* makeEmblemPicture(const Guild& guild);

}  // namespace game

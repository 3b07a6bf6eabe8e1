#pragma once

#include "engine/base/Types.h"
#include "lib/Game.h"
#include "toolkit/RVKControlButton.h"

namespace engine {
class NinePatch;
class Sprite;
}  // namespace engine

namespace game {

class Character;
class Guild;

inline constexpr Size FACE_SIZE{35.6f, 36.4f};

// A character's face in its box, as lists of players show it.
NinePatch* makeFace(const Character& character);
// A character's face as a button. The owner of a room wears a crown.
RVKControlButton* makeFaceButton(const Character& character, Control::Handler onClick, bool isOwner = false);
// The emblem of a character's guild, or an empty one without a guild.
Sprite* makeEmblem(const Guild* guild, float width);

}  // namespace game

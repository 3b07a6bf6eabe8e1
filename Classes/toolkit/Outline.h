#pragma once

#include "engine/base/Types.h"
#include "lib/Game.h"

namespace engine {
class Sprite;
class RenderTexture;
}  // namespace engine

namespace game {

// A glow of one colour around a sprite's picture, to be added below it, to the same parent. It lies where the sprite
// lies now.
RenderTexture* makeOutline(Sprite* sprite, int width, Color3B color, int opacity);

}  // namespace game

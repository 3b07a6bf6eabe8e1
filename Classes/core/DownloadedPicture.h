#pragma once

#include <string>

#include "engine/base/Types.h"
#include "lib/Game.h"

namespace engine {
class Sprite;
class Texture;
}  // namespace engine

namespace game {

// Pictures that came after the installation, in the writable directory.

// The path of what was downloaded, also for files that are no pictures.
std::string getDownloadedPath(const std::string& name);

// Makes a sprite of a downloaded picture; null when it is missing.
Sprite* createSpriteFromWritablePath(const std::string& name);
// Makes a sprite of a picture's part, in points from the upper left.
Sprite* createSpriteFromWritablePath(const std::string& name, Rect part);
// Makes a sprite, or an empty one of the right size for a missing picture, so that what is built upon it stays in
// order.
Sprite* createSpriteOrEmpty(const std::string& name, Size sizeWhenMissing);
Texture* createTextureFromWritablePath(const std::string& name);

}  // namespace game

#pragma once

#include "lib/Game.h"

namespace engine {
class Sprite;
}

namespace game {

class Dungeon;

// What a thumbnail tells besides the picture.
enum class DungeonThumb { Cost, Name, SmallName };

Sprite* makeDungeonThumb(const Dungeon& dungeon, DungeonThumb thumb);
Sprite* makeWideDungeonThumb(const Dungeon& dungeon);
// The picture of the battleground of honour, where nobody knows the dungeon.
Sprite* makeHonorThumb();
Sprite* makeWideHonorThumb();

}  // namespace game

#pragma once

#include "engine/render/NinePatch.h"
#include "lib/Game.h"

namespace game {

// The dark ground of words that lie directly on a picture, such as the village's map.
inline NinePatch* makeShade(Size size) {
    NinePatch* shade = NinePatch::create("box_general.png", size);
    shade->setColor(BLACK);
    shade->setOpacity(170);
    return shade;
}

}  // namespace game

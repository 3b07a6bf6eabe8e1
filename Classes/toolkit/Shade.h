#pragma once

#include "engine/render/NinePatch.h"
#include "lib/Game.h"
#include "toolkit/Layout.h"

namespace game {

// The dark ground of words that lie directly on a picture, such as the village's map.
inline NinePatch* makeShade(Size size) {
    NinePatch* shade = NinePatch::create("box_general.png", size);
    shade->setColor(BLACK);
    shade->setOpacity(170);
    return shade;
}

// Puts it behind words.
inline void addShade(Node* words) {
    addAt(words, makeShade({words->getWidth() + 10, words->getHeight() + 2}), centreOf(words), ANCHOR_CENTER, -1);
}

}  // namespace game

#pragma once

#include "lib/Game.h"

namespace engine {
class Node;
}

namespace game {

// Tells of a chapter while its pack is on the way.
class ChapterIntro {
public:
    // Lets a chapter fade in over whatever the background shows, in place of the one before it.
    static void show(Node* background, int chapter);
};

}  // namespace game

#pragma once

#include "core/Game.h"

namespace engine {
class Node;
}

namespace game {

// Tells of a chapter while its pack is on the way.
class ChapterIntro {
public:
    // Fades in over whatever the background shows, in place of the chapter before it.
    static void show(Node* background, int chapter);
};

}  // namespace game

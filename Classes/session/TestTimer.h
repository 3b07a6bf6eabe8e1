#pragma once

#include "lib/Game.h"

namespace engine {
class Node;
}

namespace game {

// Tells once a second how long it has been running on a screen, for those who try something by the clock. In the
// village the server can end it, too.
class TestTimer {
public:
    // Starts it, or ends it when it is running.
    static void toggle(Node* screen);
    static void end(Node* screen);
};

}  // namespace game

#pragma once

#include <cstdint>
#include <string>

#include "lib/Game.h"

namespace engine {
class Node;
}

namespace game {

class Room;

// How the owner of a room looks for members: a line in the chat of the whole server, now and then.
class Advertisement {
public:
    // Asks whether to send it, or says why not. The question; null without one.
    Node* offer(Node* asker, const Room& room);

private:
    static std::string describe(const Room& room);
    int getSecondsToWait(const Room& room) const;

    int64_t _sentAt = 0;  // 0 is never
};

}  // namespace game

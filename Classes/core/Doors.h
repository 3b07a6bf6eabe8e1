#pragma once

#include <functional>
#include <string>

#include "core/Game.h"

namespace engine {
class Scene;
}

namespace game {

class ChatWindow;

// Screens that the lower layers must open without knowing them; start-up hands their makers in.
struct Doors {
    // With a message to show, or with none.
    std::function<Scene*(const std::string& message)> title;
    std::function<ChatWindow*()> chatWindow;
};

inline Doors& doors() {
    static auto* doors = new Doors();
    return *doors;
}

}  // namespace game

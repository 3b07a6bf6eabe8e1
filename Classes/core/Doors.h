#pragma once

#include <functional>
#include <string>

#include "core/ChatWindow.h"
#include "lib/Game.h"

namespace engine {
class Node;
class Scene;
}  // namespace engine

namespace game {

class Item;
class ServerMessage;

// For calls from the lower layers only: what they open without knowing it, handed in at start-up. Screens call each
// other directly.
struct Doors {
    // The title, with a message for the player or with none.
    std::function<Scene*(const std::string& message)> title;
    std::function<ChatWindow*()> chatWindow;
    std::function<Node*(Item* item)> itemInfo;
    // Opens the shop for diamonds.
    std::function<void()> diamondShop;
    // Opens the shop for diamonds from the wallet, where some accounts are offered more.
    std::function<void()> walletShop;
    // The developers' screens, over whatever is on the stage; only their builds have them.
    std::function<void()> developerScreens;
    // The player's own code and who has entered it, from the reply to `getRecommendInfo`.
    std::function<Node*(const ServerMessage& reply, std::function<void()> closed)> shareCode;
};

inline Doors& doors() {
    static auto* doors = new Doors();
    return *doors;
}

}  // namespace game

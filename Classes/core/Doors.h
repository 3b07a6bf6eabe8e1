#pragma once

#include <functional>
#include <string>
#include <vector>

#include "core/Game.h"
#include "engine/base/Ref.h"

namespace engine {
class Node;
class Scene;
}  // namespace engine

namespace game {

class ChatWindow;
class Item;
class ServerMessage;

// Screens that the lower layers must open without knowing them; start-up hands their makers in.
struct Doors {
    // With a message to show, or with none.
    std::function<Scene*(const std::string& message)> title;
    std::function<ChatWindow*()> chatWindow;
    std::function<Node*(Item* item)> itemInfo;
    std::function<Node*()> diamondShop;
    // A battle that is still running.
    std::function<Scene*()> runningBattle;
    // One announcement for each badge of the battle that has just ended; each is told whether the player shared it.
    std::function<std::vector<Node*>(std::function<void(bool shared)> closed)> badgeAlerts;
    // A shop beside the full bag, for the rewards of that battle; it tells which items the player has kept.
    std::function<Node*(int clearNo, std::function<void(const std::vector<RefPtr<Item>>& kept)> closed)> rewardShop;
    // Somebody's character as it was in that battle.
    std::function<Node*(int characterNo, int clearNo, std::function<void()> closed)> fighter;
    // Asks a new player for the code of who recommended the game; his own is none.
    std::function<Node*(const std::string& ownCode, std::function<void()> closed)> recommender;
    // The player's own code and who has entered it, from the reply to `getRecommendInfo`.
    std::function<Node*(const ServerMessage& reply, std::function<void()> closed)> shareCode;
};

inline Doors& doors() {
    static auto* doors = new Doors();
    return *doors;
}

}  // namespace game

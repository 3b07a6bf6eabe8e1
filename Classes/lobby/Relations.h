#pragma once

#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "core/ServerMessage.h"
#include "lib/Game.h"

namespace game {

class Character;

// Whom the player has marked as a favourite, and whom they have blocked.
class Relations {
public:
    // The first runs once the server has answered, even when it tells nobody; the second after each change, with what
    // the server says of it.
    Relations(std::function<void()> loaded, std::function<void(const std::string& message)> changed)
        : _loaded(std::move(loaded)), _changed(std::move(changed)) {}

    static void ask();
    void receive(const ServerMessage& message);

    bool isFavorite(int characterNo) const;
    bool isBlocked(int characterNo) const;
    void toggleFavorite(const Character& character) const;

private:
    void onList(const ServerMessage& message);
    void onNoList(const ServerMessage& message);
    void onAdded(const ServerMessage& message);
    void onBlocked(const ServerMessage& message);
    void onDeleted(const ServerMessage& message);

    std::function<void()> _loaded;
    std::function<void(const std::string& message)> _changed;
    std::vector<int> _favorites;  // numbers of characters
    std::vector<int> _blocked;
};

}  // namespace game

#pragma once

#include <string>

namespace game {

// Where the chosen region's servers are, as the title and the game-data document name them.
struct ServerAddresses {
    std::string game;
    std::string account;
    std::string notices;
    std::string resources;
};

inline ServerAddresses& serverAddresses() {
    static auto* addresses = new ServerAddresses();
    return *addresses;
}

}  // namespace game

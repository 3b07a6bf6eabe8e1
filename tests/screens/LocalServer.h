#pragma once

#include <string>

#include "lib/Game.h"

namespace game {

struct ServerQuestion {
    std::string module;  // the handler's file
    std::string request;
    std::string params = "{}";
    // Members of the player's account and character. Items are numbered from 600 on, unless they have a number.
    std::string account = "{}";
    std::string character = "{}";
    // Each of these numbers is drawn once, and 0.5 after them.
    std::string luck = "[]";
};

// What the local server answers to a player, at a quarter past eight on 6 January 2020, in the gallery's language.
std::string askServer(const ServerQuestion& question);

}  // namespace game

#pragma once

#include <string>

#include "lib/JsonView.h"

namespace game {

// The game's reference data, as the server sends it and the device keeps it.
class GameDocument {
public:
    // Whether the game can be played with a document.
    static bool isWhole(const JsonDocument& document);
    // Reads the kept copy. Nothing when there is none, when it would bring back an old message key, or when it is
    // damaged, which the player is told.
    static JsonDocument load();
    // Keeps the server's text with its version. False when it could not be written; the version then stays as it was.
    static bool save(const std::string& text, int version);

    // Hands the lists to `GameData`. What the document leaves out or empty stays as it was.
    static void apply(const JsonDocument& document);
};

}  // namespace game

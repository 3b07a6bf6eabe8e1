#pragma once

#include <string>

#include "lib/JsonView.h"
#include "toolkit/CharacterFace.h"
#include "toolkit/ListView.h"

namespace game {

struct CharacterRowOptions {
    int number = 0;            // of the row, before the face; none when 0
    Node* mark = nullptr;      // in place of the number, such as a rank
    float nameEnd = 0;         // where the name must end; the row's end when 0
    bool isOwner = false;      // of the room
    bool showsEmblem = false;  // of the guild, behind the name
    Control::Handler onClickFace;
};

// A row of players: face, name and level, with another ground for the player's own character. What the list tells
// beyond that is added to the row that comes back.
NinePatch* makeCharacterRow(const Character& character, RowPlace place, const CharacterRowOptions& options);

// Where somebody is, or when they were last here.
struct Presence {
    bool isOnline = false;
    int channelNo = 0;  // 0 is the village
    int roomNo = 0;     // in the channel; 0 is its lobby
    std::string lastSeen;

    // Reads a player's entry in a reply.
    static Presence read(const JsonView& entry);
};

// A lamp with "ONLINE" or "OFFLINE", and the channel or the last visit below it.
Node* makePresence(const Presence& presence, float width);

}  // namespace game

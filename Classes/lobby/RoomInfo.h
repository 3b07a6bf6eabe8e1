#pragma once

#include <string>

#include "lib/JsonView.h"
#include "model/Dungeon.h"

namespace game {

// What a channel of the dungeon lobby is for: any dungeon, the challenge of the day, or the altar of honor.
enum class ChannelKind { Normal, Challenge, Honor };
ChannelKind getChannelKind(int channelNo);

// What the server tells of a room to those who enter it.
struct RoomInfo {
    int channelNo = 0;
    int roomNo = 0;
    std::string roomName;
    std::string roomState;
    RefPtr<Dungeon> dungeon;  // null when this version of the game doesn't know it
    bool isQuick = false;     // open to players who are matched
    bool isArena = false;

    // Reads the "roomInfo" of a reply.
    static RoomInfo read(const JsonView& json);
};

}  // namespace game

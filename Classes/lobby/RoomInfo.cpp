/*
 * Turns the server's JSON into a room's description and derives the kind of a channel from its
 * type in the game data.
 */
#include "lobby/RoomInfo.h"

#include "model/GameData.h"

namespace game {

ChannelKind getChannelKind(int channelNo) {
    // A channel that isn't found, or has some other type, counts as Normal, so callers needn't
    // handle an unknown number.
    const ChannelInfo* channel = gameData().findChannel(channelNo);
    if (channel && channel->channelType == "challenge") return ChannelKind::Challenge;
    return channel && channel->channelType == "honor" ? ChannelKind::Honor : ChannelKind::Normal;
}

RoomInfo RoomInfo::read(const JsonView& json) {
    return {
        .channelNo = json["channelNo"].asInt(),
        .roomNo = json["roomNo"].asInt(),
        .roomName = json["roomName"].asText(),
        .roomState = json["roomState"].asText(),
        .dungeon = gameData().findDungeon(json["dNo"].asInt()),
        .isQuick = json["isQuick"].asInt() == 1,
        .isArena = json["isArena"].asInt() == 1,
    };
}

}  // namespace game

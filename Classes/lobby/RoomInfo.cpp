#include "lobby/RoomInfo.h"

#include "core/DataManager.h"

namespace game {

RoomInfo RoomInfo::read(const JsonView& json) {
    return {
        .channelNo = json["channelNo"].asInt(),
        .roomNo = json["roomNo"].asInt(),
        .roomName = json["roomName"].asText(),
        .roomState = json["roomState"].asText(),
        .dungeon = DataManager::getInstance()->getDungeon(json["dNo"].asInt()),
        .isQuick = json["isQuick"].asInt() == 1,
        .isArena = json["isArena"].asInt() == 1,
    };
}

}  // namespace game

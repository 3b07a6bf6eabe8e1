#pragma once

#include <functional>
#include <string>
#include <vector>

#include "lib/JsonView.h"
#include "lobby/RoomInfo.h"
#include "toolkit/ListView.h"

namespace game {

// A room as the lobby lists it.
struct RoomEntry {
    int roomNo = 0;
    std::string roomName;
    std::string roomState;
    int dNo = 0;
    int userCount = 0;
    int maxUserCount = 0;

    static RoomEntry read(const JsonView& json);

    bool isFighting() const { return roomState == "INBATTLE"; }
    bool isFull() const { return userCount >= maxUserCount; }
};

// The rooms of a channel, first those that the player can enter.
class RoomList : public Node {
public:
    static constexpr Size SIZE{201, 181};

    // `enter` is called for a room that nothing keeps the player out of, as far as the game knows.
    static RoomList* create(ChannelKind kind, std::function<void(int roomNo)> enter) {
        return make<RoomList>(kind, std::move(enter));
    }

    bool init(ChannelKind kind, std::function<void(int roomNo)> enter);

    void showRooms(const JsonView& rooms);
    // Corrects a room, or takes it away where the server tells nothing of it. The reader keeps their place.
    void updateRoom(int roomNo, const JsonView& room);

private:
    Dungeon* getDungeon(const RoomEntry& room) const;
    bool isJoinable(const RoomEntry& room) const;
    bool refuses(const RoomEntry& room) const;
    Node* makeRow(const RoomEntry& room, RowPlace place);

    ChannelKind _kind = ChannelKind::Normal;
    std::function<void(int)> _enter;
    std::vector<RoomEntry> _rooms;
    ListView* _list = nullptr;
};

}  // namespace game

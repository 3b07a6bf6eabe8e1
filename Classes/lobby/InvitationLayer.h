#pragma once

#include <functional>
#include <vector>

#include "lobby/DungeonChoice.h"
#include "lobby/RoomInfo.h"
#include "model/Character.h"
#include "toolkit/ListView.h"
#include "toolkit/Popup.h"

namespace game {

struct InvitationOptions {
    // The server has let the player into a room, and the list has left the screen.
    std::function<void(const RoomInfo& room)> enterRoom = {};
    std::function<void()> closed = {};
};

// Who has asked the player into their room. A touch on a face tells which dungeon they are going to.
class InvitationLayer : public Popup {
public:
    static InvitationLayer* create(InvitationOptions options) { return make<InvitationLayer>(std::move(options)); }

    bool init(InvitationOptions options);
    void onNetworkCallback(const ServerMessage& message) override;

protected:
    void build() override;
    void ask() override;
    void onClickClose() override;

private:
    struct Entry {
        RefPtr<Character> host;
        DungeonChoice dungeon;
        int channelNo = 0;
        int roomNo = 0;
        int userCount = 0;
        int maxUserCount = 0;
    };

    Node* makeRow(const Entry& entry, RowPlace place);
    NinePatch* makeInvitation(const Entry& entry, float width);
    Node* makeDungeonBox(const Entry& entry) const;
    // Slides a room's dungeon out from under its row, or back.
    void toggleDungeon(int roomNo);
    void slide(float from, float to, std::function<void()> arrived);
    void keepDungeonInView();
    void offerToEnter(const Entry& entry);

    void onInvitations(const ServerMessage& message);
    void onTimeOut(const ServerMessage& message);
    void onRoom(const ServerMessage& message);

    InvitationOptions _options;
    std::vector<Entry> _entries;  // as the server sends them; the last one stands on top
    ListView* _list = nullptr;
    int _openRoomNo = 0;  // whose dungeon is shown
    float _openPart = 0;  // how far it has come out
};

}  // namespace game

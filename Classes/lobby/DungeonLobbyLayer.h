#pragma once

#include <functional>

#include "lobby/DungeonChoice.h"
#include "lobby/RoomInfo.h"
#include "toolkit/Popup.h"

namespace game {

class ChannelLayer;
class QuickEnterLayer;
class RoomList;
class RVKControlButton;

struct DungeonLobbyOptions {
    int channelNo = 0;  // 0 lets the player choose one first
    // The server has let the player into a room, and the lobby has left the screen.
    std::function<void(const RoomInfo& room)> enterRoom = {};
    std::function<void()> closed = {};
};

// Where players find a party: the rooms of a channel, beside them the quick way into a battle or, where all go to the
// same place, a chat.
class DungeonLobbyLayer : public Popup {
public:
    static DungeonLobbyLayer* create(DungeonLobbyOptions options) {
        return make<DungeonLobbyLayer>(std::move(options));
    }

    bool init(DungeonLobbyOptions options);

    ScreenRole getRole() const override { return ScreenRole::DungeonLobby; }
    void onNetworkCallback(const ServerMessage& message) override;
    void onNotification(const ServerMessage& message) override;

protected:
    void build() override;
    void ask() override;
    void onClickClose() override;
    void onBackKey() override { onClickClose(); }

private:
    void showChannels();
    void makeLobby();
    void makeFilterButton(Node* box);
    void showFilter();
    void openFilter();
    void close();

    void askForRooms();
    void refresh();
    void createRoom();
    void enterRoom(int roomNo);

    void onLobby(const ServerMessage& message);
    void onNoLobby(const ServerMessage& message);
    void onRooms(const ServerMessage& message);
    void onCreated(const ServerMessage& message);
    void onRoom(const ServerMessage& message);
    void onNoRoom(const ServerMessage& message);
    void onLeft(const ServerMessage& message);

    DungeonLobbyOptions _options;
    ChannelKind _kind = ChannelKind::Normal;
    DungeonChoice _filter{"", DungeonChoice::ALL, DungeonChoice::ALL};
    ChannelLayer* _channels = nullptr;
    RoomList* _rooms = nullptr;
    QuickEnterLayer* _quickEntry = nullptr;
    RVKControlButton* _filterButton = nullptr;
    Node* _filterLines = nullptr;
    RVKControlButton* _refreshButton = nullptr;
    bool _isLeaving = false;
};

}  // namespace game

#pragma once

#include "toolkit/Popup.h"

namespace game {

class DungeonPicker;
class LockButton;
class RoomNameField;
class RVKControlButton;

// Where a player makes a room of their own. Once the server has made it, the player goes in.
class CreateRoomLayer : public Popup {
public:
    static CreateRoomLayer* create(int channelNo) { return make<CreateRoomLayer>(channelNo); }

    bool init(int channelNo);
    void onNetworkCallback(const ServerMessage& message) override;

protected:
    void build() override;

private:
    void showChoice();
    void createRoom();
    bool refuses() const;

    int _channelNo = 0;
    RoomNameField* _name = nullptr;
    LockButton* _lock = nullptr;
    DungeonPicker* _picker = nullptr;
    Node* _lines = nullptr;
    RVKControlButton* _button = nullptr;
};

}  // namespace game

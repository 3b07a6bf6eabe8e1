#pragma once

#include "lobby/DungeonChoice.h"
#include "toolkit/Popup.h"

namespace game {

class DungeonPicker;
class LockButton;
class RoomNameField;
class RVKControlButton;

// Where a player makes a room of their own. Once the server has made it, the player goes in.
class CreateRoomLayer : public Popup {
public:
    // Begins with the dungeon that the player has in mind, where the channel leaves them a choice.
    static CreateRoomLayer* create(int channelNo, const DungeonChoice& wish = DungeonChoice::recall()) {
        return make<CreateRoomLayer>(channelNo, wish);
    }

    bool init(int channelNo, const DungeonChoice& wish);
    void onNetworkCallback(const ServerMessage& message) override;

protected:
    void build() override;

private:
    void showChoice();
    void createRoom();
    bool refuses() const;

    int _channelNo = 0;
    DungeonChoice _wish;
    RoomNameField* _name = nullptr;
    LockButton* _lock = nullptr;
    DungeonPicker* _picker = nullptr;
    Node* _lines = nullptr;
    RVKControlButton* _button = nullptr;
};

}  // namespace game

#pragma once

#include <functional>
#include <string>
#include <utility>

#include "lobby/Advertisement.h"
#include "lobby/Relations.h"
#include "lobby/RoomScreen.h"

namespace game {

class PlaceList;
class RoomMap;

struct RoomLayerOptions {
    RoomInfo room;
    // The player has left the room, and this popup the screen.
    std::function<void()> closed = {};
};

// Where a party gathers before a dungeon. Its owner chooses the dungeon, locks places and invites into them, and begins
// the battle; all others say that they are ready.
class RoomLayer : public RoomScreen {
public:
    static RoomLayer* create(RoomLayerOptions options) { return make<RoomLayer>(std::move(options)); }

    bool init(RoomLayerOptions options);

    ScreenRole getRole() const override { return ScreenRole::Room; }
    void onTouchEnded(Touch* touch) override;
    void onNetworkCallback(const ServerMessage& message) override;
    void onNotification(const ServerMessage& message) override;
    void onReconnect() override;

protected:
    void build() override;
    void refreshPlace(int place) override;
    void refreshRoom() override;
    std::string getName() const override { return getRoom()->getInfo().roomName; }
    void onQuickEntry(bool isQuick) override;
    void onCommitted() override;

private:
    void makeOwnersButtons(Node* panel);
    void showQuickEntry(bool isQuick);
    void onRelationChanged(const std::string& message);

    void showMember(const Character& member);
    void editName();
    void chooseDungeon();
    void toggleQuickEntry();
    void offerToRemove(const Character& member);

    Relations _relations{{}, {}};
    Advertisement _advertisement;
    RVKControlButton* _name = nullptr;
    RVKControlButton* _quick = nullptr;
    PlaceList* _places = nullptr;
    RoomMap* _map = nullptr;
};

}  // namespace game

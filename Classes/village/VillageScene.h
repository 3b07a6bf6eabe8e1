#pragma once

#include <string>

#include "toolkit/MainScreen.h"

namespace game {

class MenuLayer;

// Where players live between battles: the map with its buildings, what stands around it, and everything that opens over
// it.
class VillageScene : public MainScreen<VillageScene> {
public:
    // The village that the player is in, or null.
    static VillageScene* find();

    // The message is told to the player on arrival.
    bool init(const std::string& message = {});

    // --- What opens over it ---
    // Opens something over the village, which is dark and takes no touches meanwhile.
    void open(Node* popup);
    MenuLayer* openMenu(int structureNo, int tab = -1);
    // Opens a building as a touch on it does.
    void gotoStructure(int structureNo);
    MenuLayer* getMenu() const;

    ScreenRole getRole() const override { return ScreenRole::Village; }
    void setAllTouchEnabled2(bool enabled) override;
    void onNetworkCallback(const ServerMessage& message) override;
    void onNotification(const ServerMessage& message) override;
    void update(float seconds) override;

protected:
    void build() override;

private:
    // Between the village and what is open over it.
    class Cover;

    void arrive();
    void openAuction();

    void onEnterVillage(const ServerMessage& message);
    void onStructures(const ServerMessage& message);
    void onRoomInfo(const ServerMessage& message);

    std::string _message;
    Node* _popups = nullptr;
    Cover* _cover = nullptr;
    bool _isLocked = false;
    bool _comesFromBattle = false;  // the day's notices are for those who arrive
};

}  // namespace game

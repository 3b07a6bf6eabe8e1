#pragma once

#include <optional>
#include <string>

#include "lib/ServerTime.h"
#include "toolkit/MainScreen.h"

namespace game {

class MapLayer;
class MenuLayer;
class VillageHud;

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
    void goToStructure(int structureNo);
    MenuLayer* getMenu() const;

    // The village's map; null until the server has told the player's buildings.
    MapLayer* getMapLayer() const { return _map; }
    // The server's time; nothing before the server has told it.
    std::optional<ServerTime> getServerTime() const;

    ScreenRole getRole() const override { return ScreenRole::Village; }
    void setVillageTouchable(bool enabled) override;
    void refreshWallet() override;
    void refreshNews() override;
    void onNetworkCallback(const ServerMessage& message) override;
    void onNotification(const ServerMessage& message) override;
    void update(float seconds) override;

protected:
    void build() override;
    void ask() override;

private:
    // Between the village and what is open over it.
    class Cover;

    void arrive();
    void showWait();
    void gotoArena();
    void openAuction();
    void makeVillage();
    void checkNotices();
    void showAround();

    void onServerTime(const ServerMessage& message);
    void onEnterVillage(const ServerMessage& message);
    void onNotLetIn(const ServerMessage& message);
    void onStructures(const ServerMessage& message);
    void onNoStructures(const ServerMessage& message);
    void onUpgraded(const ServerMessage& message);
    void onRoomInfo(const ServerMessage& message);
    void onNoRoom(const ServerMessage& message);
    void onBadgeInfo(const ServerMessage& message);
    void onChat(const ServerMessage& message);
    void onInvited(const ServerMessage& message);
    void onInviteTimeOut(const ServerMessage& message);
    void onFreeDiamonds(const ServerMessage& message);
    void onBingo(const ServerMessage& message);
    void onQuest(const ServerMessage& message);
    void onQuestReward(const ServerMessage& message);

    std::string _message;
    Node* _wait = nullptr;  // what is seen until there is a map
    MapLayer* _map = nullptr;
    VillageHud* _hud = nullptr;
    Node* _popups = nullptr;
    Cover* _cover = nullptr;
    bool _isLocked = false;
    // Whether the server has still to say what room the player is in.
    bool _awaitsRoom = false;
    bool _awaitsBoard = true;
    bool _comesFromBattle = false;  // the day's notices are for those who arrive
    bool _isFirstVisit = false;
    bool _wantsOnlyGrades = false;  // of the next list of buildings: the village stands already
};

}  // namespace game

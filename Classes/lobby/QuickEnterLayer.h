#pragma once

#include "battle/model/BattleEntry.h"
#include "battle/scene/BattleScene.h"
#include "core/Screen.h"
#include "lobby/DungeonChoice.h"
#include "toolkit/LoadingLayer.h"

namespace game {

class DungeonPicker;
class RVKControlButton;

// Beside the rooms of a channel: takes the player into a battle for the dungeon of their choice without a room, be it a
// running one with a free place or a new one of several such players.
class QuickEnterLayer : public Screen {
public:
    static constexpr Size SIZE{192, 264};

    static QuickEnterLayer* create(int channelNo) { return make<QuickEnterLayer>(channelNo); }

    bool init(int channelNo);
    void onEnter() override;
    void onExit() override;
    void onNetworkCallback(const ServerMessage& message) override;
    // The player leaves the lobby: no battle that forms now is theirs.
    void giveUp();
    const DungeonChoice& getChoice() const;

protected:
    void build() override;

private:
    void showChoice();
    void onClickEnter();

    // Looks for a battle, again and again, until there is one or patience ends.
    void search();
    void stopSearch();
    void searchOnOrGiveUp();
    void startBattle(BattleEntry entry);

    void onBattleFormed(const ServerMessage& message);
    void onBattleJoined(const ServerMessage& message);
    void onNotJoined(const ServerMessage& message);
    void onSearchRefused(const ServerMessage& message);

    int _channelNo = 0;
    int _attempts = 0;
    bool _hasGivenUp = false;
    DungeonPicker* _picker = nullptr;
    Node* _lines = nullptr;
    RVKControlButton* _button = nullptr;
    RefPtr<LoadingLayer> _loading;
};

}  // namespace game

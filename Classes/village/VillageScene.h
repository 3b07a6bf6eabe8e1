#pragma once

#include <string>

#include "core/Screen.h"

namespace game {

// The village's place, until it is built: it says so, and the back key leads out of the game.
class VillageScene : public Screen {
public:
    static Scene* scene() { return sceneWithMsg({}); }
    // With something to tell the player.
    static Scene* sceneWithMsg(const std::string& message);
    bool init(const std::string& message);

    ScreenRole getRole() const override { return ScreenRole::Village; }
    void onEnter() override;
    void onKeyReleased(int keyCode) override;
    void onNetworkCallback(const ServerMessage& message) override;
    void onNotification(const ServerMessage& message) override;

private:
    void arrive();
    void onEnterVillage(const ServerMessage& message);
    void onRoomInfo(const ServerMessage& message);

    std::string _message;
    bool _built = false;
};

}  // namespace game

#pragma once

#include "core/Screen.h"

namespace game {

// The village's place, until it is built: it says so, and the back key leads out of the game.
class VillageScene : public Screen {
public:
    static Scene* scene();

    ScreenRole getRole() const override { return ScreenRole::Village; }
    void onEnter() override;
    void onKeyReleased(int keyCode) override;
    void onNotification(const ServerMessage& message) override;

private:
    bool _built = false;
};

}  // namespace game

#pragma once

#include "engine/platform/Application.h"
#include "lib/Game.h"

namespace game {

// The game as the device starts it, sends it away and calls it back.
class AppDelegate : public Application {
public:
    bool applicationDidFinishLaunching() override;
    void applicationDidEnterBackground() override;
    void applicationWillEnterForeground() override;

private:
    void setAllSoundControl(bool on);
};

}  // namespace game

#pragma once

#include <functional>
#include <string>

#include "engine/scene/Layer.h"
#include "lib/Game.h"

namespace game {

// Dims the screen, shows one line and takes every touch until its owner removes it.
class LoadingLayer : public Layer {
public:
    // Puts it over all but the alerts of a screen. `onTimeout` is called once, after the given time but at least one
    // second; the overlay stays.
    static LoadingLayer* show(Node* screen, const std::string& text, float seconds = 0,
                              std::function<void()> onTimeout = {});

    void onEnter() override;
    bool onTouchBegan(Touch*) override { return true; }
};

}  // namespace game

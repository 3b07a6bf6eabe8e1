#pragma once

#include <functional>
#include <string>

#include "core/Game.h"
#include "engine/scene/Layer.h"

namespace game {

// Dims the screen, shows one line and takes every touch until its owner removes it.
class LoadingLayer : public Layer {
public:
    static LoadingLayer* create() { return make<LoadingLayer>(); }

    void showLabel(const std::string& text);
    // Calls the owner once after some time, at least a second, unless the overlay has left by then.
    void setTimeout(int seconds, std::function<void()> onTimeout);

    void onEnter() override;
    bool onTouchBegan(Touch*) override { return true; }
};

}  // namespace game

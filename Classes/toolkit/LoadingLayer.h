#pragma once

#include <string>

#include "core/Game.h"
#include "engine/scene/Layer.h"

namespace game {

class LoadingLayer;

class LoadingLayerDelegate {
public:
    virtual ~LoadingLayerDelegate() = default;
    // The time is over. The overlay stays; the delegate decides what happens.
    virtual void timeout(LoadingLayer* layer) = 0;
};

// Dims the screen, shows one line and takes every touch until its owner removes it.
class LoadingLayer : public Layer {
public:
    static LoadingLayer* create() { return make<LoadingLayer>(); }

    LoadingLayerDelegate* delegate = nullptr;

    // Sets the time-out, at least one second. Call it before `showLabel`.
    void setTimeout(int seconds);
    void showLabel(const std::string& text);

    void onEnter() override;
    bool onTouchBegan(Touch*) override { return true; }

private:
    int _timeoutSeconds = -1;
};

}  // namespace game

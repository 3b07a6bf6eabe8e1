#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/scene/Layer.h"
#include "lib/Game.h"

namespace game {

class RVKControlButton;

// The short messages that a player can show over their hero; slides in and out below this layer's origin.
class BattleSymbolLayer : public Layer {
public:
    struct Options {
        float room = 0;  // below this layer's origin
        std::function<void(const std::string& symbol)> onClickSymbol;
    };
    static BattleSymbolLayer* create(Options options) { return make<BattleSymbolLayer>(std::move(options)); }
    bool init(Options options);

    void toggle();
    bool isOn() const { return _isOn; }

private:
    void makePanel();
    void setButtonsEnabled(bool enabled);

    Options _options;
    bool _isOn = false;
    Node* _panel = nullptr;
    std::vector<RVKControlButton*> _buttons;
};

}  // namespace game

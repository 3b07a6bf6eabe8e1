#pragma once

#include <functional>
#include <string>

#include "core/Game.h"
#include "engine/scene/Layer.h"

namespace game {

// The short messages that a player can show over his character; slides in and out.
class BattleSymbolLayer : public Layer {
public:
    struct Options {
        std::function<void(const std::string& symbol)> onClickSymbol;
    };
    static BattleSymbolLayer* create(Options options) { return make<BattleSymbolLayer>(std::move(options)); }
    bool init(Options options) {
        _options = std::move(options);
        return Layer::init();
    }

    void updateOnOff() {}
    bool getIsOn() const { return false; }

private:
    Options _options;
};

}  // namespace game

#pragma once

#include <functional>

#include "core/Screen.h"

namespace game {

// Resume, surrender, and what is shown around the map.
class BattleMenuLayer : public Screen {
public:
    struct Options {
        // It has slid away.
        std::function<void()> onClickResume;
    };
    static BattleMenuLayer* create(Options options) { return make<BattleMenuLayer>(std::move(options)); }
    bool init(Options options) {
        _options = std::move(options);
        return Screen::init();
    }

private:
    Options _options;
};

}  // namespace game

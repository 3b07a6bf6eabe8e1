#pragma once

#include <functional>

#include "battle/unit/BCharacter.h"
#include "core/Screen.h"

namespace game {

// The player's character is dead: how long until it lives again, and what it costs to go on at once.
class RevivalLayer : public Screen {
public:
    struct Options {
        RefPtr<BCharacter> character;
        std::function<void()> cashRevival;
    };
    static RevivalLayer* create(Options options) { return make<RevivalLayer>(std::move(options)); }
    bool init(Options options) {
        _options = std::move(options);
        return Screen::init();
    }

    BCharacter* getCharacter() const { return _options.character; }
    void updateCountLbl(int, int) {}

private:
    Options _options;
};

}  // namespace game

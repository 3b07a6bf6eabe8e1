#pragma once

#include <functional>
#include <vector>

#include "core/Game.h"
#include "engine/scene/Layer.h"

namespace game {

class Unit;

// The other members of the party, and in an arena the opponents.
class BattlePartyLayer : public Layer {
public:
    struct Options {
        std::function<void(int slot)> onClickPartyBtn;
    };
    static BattlePartyLayer* create(Options options) { return make<BattlePartyLayer>(std::move(options)); }
    bool init(Options options) {
        _options = std::move(options);
        return Layer::init();
    }

    void addData(Unit*) {}
    // Builds it anew and announces those who have just joined, by slot.
    void makeUi(const std::vector<int>& = {}) {}
    void updateSlot(Unit*) {}
    void updateHp(Unit*) {}
    void updateRevivalCount(Unit*, int) {}

private:
    Options _options;
};

}  // namespace game

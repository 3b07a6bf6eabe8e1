#pragma once

#include <functional>

#include "battle/unit/Unit.h"
#include "core/Game.h"
#include "engine/scene/Layer.h"

namespace game {

// The panel of one unit: its face, gauges and buffs. The player's own looks to the other side.
class BUnitBox : public Layer {
public:
    static constexpr Size SIZE{147.5f, 55};

    struct Options {
        RefPtr<Unit> unit;
        bool isSelfMode = false;
        std::function<void(BUnitBox*)> onClickFace;
    };
    static BUnitBox* create(Options options) { return make<BUnitBox>(std::move(options)); }
    bool init(Options options) {
        _options = std::move(options);
        setContentSize(SIZE);
        return true;
    }

    Unit* getUnit() const { return _options.unit; }
    bool getIsSelfMode() const { return _options.isSelfMode; }

    void updateOwnerEmblem() {}
    void updateHp() {}
    void updateMp() {}
    void updateBuffIcon() {}
    // Every frame.
    void updateBuffTime() {}

private:
    Options _options;
};

}  // namespace game

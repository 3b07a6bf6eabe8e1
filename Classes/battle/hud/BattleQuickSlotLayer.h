#pragma once

#include <functional>

#include "core/Game.h"
#include "engine/scene/Layer.h"
#include "model/Item.h"

namespace game {

// The items at hand, on a strip that folds away.
class BattleQuickSlotLayer : public Layer {
public:
    struct Options {
        std::function<void(Item*)> onClickQuickSlot;
        // Where the item's description points to, on the stage.
        std::function<void(Item*, Vec2)> beginLongTouch;
        std::function<void()> endLongTouch;
    };
    static BattleQuickSlotLayer* create(Options options) { return make<BattleQuickSlotLayer>(std::move(options)); }
    bool init(Options options) {
        _options = std::move(options);
        return Layer::init();
    }

    void beginCoolTime(int) {}
    // Every frame.
    void updateCoolTime() {}
    void updateItemOnlyImage(Item*) {}

private:
    Options _options;
};

}  // namespace game

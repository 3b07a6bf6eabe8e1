#pragma once

#include <functional>

#include "core/Game.h"
#include "engine/scene/Layer.h"
#include "model/Skill.h"

namespace game {

// The player's skill buttons, left of this layer's origin.
class BattleSkillLayer : public Layer {
public:
    struct Options {
        std::function<void(Skill*)> onClickSkill;
        // Where the skill's description points to, on the stage.
        std::function<void(Skill*, Vec2)> beginLongTouch;
        std::function<void()> endLongTouch;
    };
    static BattleSkillLayer* create(Options options) { return make<BattleSkillLayer>(std::move(options)); }
    bool init(Options options) {
        _options = std::move(options);
        return Layer::init();
    }

    void beginCoolTime(int) {}
    // Every frame.
    void updateCoolTime() {}
    // The button rests for half a second.
    void limitTouch(int) {}
    void setUpgradeSkillNo(int, bool) {}

private:
    Options _options;
};

}  // namespace game

#pragma once

#include <functional>
#include <vector>

#include "engine/scene/Layer.h"
#include "lib/Game.h"
#include "model/Skill.h"

namespace game {

class BattleButton;

// The player's skill buttons, left of this layer's origin.
class BattleSkillLayer : public Layer {
public:
    struct Options {
        std::function<void(Skill*)> onClickSkill;
        // A skill is being held; its description points to that place on the stage.
        std::function<void(Skill*, Vec2)> beginLongTouch;
        std::function<void()> endLongTouch;
    };
    static BattleSkillLayer* create(Options options) { return make<BattleSkillLayer>(std::move(options)); }
    bool init(Options options);

    void beginCoolTime(int skillNo);
    // Counts the rest of each skill down, every frame.
    void updateCoolTime();
    // Lets a skill's button rest for half a second.
    void limitTouch(int skillNo);
    // Lets a skill glow whose next use will be stronger.
    void markUpgradedSkill(int skillNo, bool upgraded);

private:
    struct Place {
        int skillNo = 0;
        BattleButton* button = nullptr;
        Node* glow = nullptr;
        Node* sparks = nullptr;
    };

    void addSkill(const Skill* skill);
    void onClick(int skillNo);
    Place* findPlace(int skillNo);
    void makeGlow(Place& place);

    Options _options;
    std::vector<Place> _places;
};

}  // namespace game

#pragma once

#include <functional>

#include "battle/model/BattleData.h"
#include "engine/render/RadialProgress.h"
#include "toolkit/RVKControlButton.h"

namespace game {

// A skill or an item at hand. A click uses it and holding it tells what it does; while it rests, it is dark and counts
// the seconds.
class BattleButton : public RVKControlButton {
public:
    struct Options {
        std::function<void()> onClick;
        // The point above the button, on the stage.
        std::function<void(Vec2)> onHold;
        // However the touch has ended.
        std::function<void()> onRelease;
    };
    static BattleButton* create(Options options);
    bool init(Options options);

    // Called twice: it is paler while it is held.
    void setIcon(const std::function<Node*()>& makeIcon);
    // Null for one that can be used.
    void showCoolTime(const CoolTime* coolTime);

private:
    void makeCover();
    void endTouch();

    Options _options;
    Sprite* _cover = nullptr;
    RadialProgress* _sweep = nullptr;
    Label* _seconds = nullptr;
};

}  // namespace game

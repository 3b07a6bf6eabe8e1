#pragma once

#include <functional>

#include "battle/unit/BattleData.h"
#include "engine/render/RadialProgress.h"
#include "toolkit/RVKControlButton.h"

namespace game {

// A skill or an item at hand. A click uses it and holding it tells what it does; while it rests, it is dark and counts
// the seconds.
class BattleButton : public RVKControlButton {
public:
    struct Options {
        std::function<void()> onClick;
        // The button is being held. The point is the one above it, on the stage.
        std::function<void(Vec2)> onHold;
        // The button is held no more, however the touch has ended.
        std::function<void()> onRelease;
    };
    static BattleButton* create(Options options);
    bool init(Options options);

    // Gives the button its icon. The function is called twice, since a held button has a paler one.
    void setIcon(const std::function<Node*()>& makeIcon);
    // Shows how long the button rests; null for one that can be used.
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

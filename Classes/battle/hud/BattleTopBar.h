#pragma once

#include <functional>

#include "engine/scene/Node.h"
#include "lib/Game.h"

namespace engine {
class BitmapLabel;
}

namespace game {

// Where the battle takes place, its clock, and the handle of the menu.
class BattleTopBar : public Node {
public:
    static BattleTopBar* create(std::function<void()> onClickMenu) {
        return make<BattleTopBar>(std::move(onClickMenu));
    }
    bool init(std::function<void()> onClickMenu);

    void showClearTime(int milliseconds);

private:
    void makeTitle();
    void makeClock();

    BitmapLabel* _minutes = nullptr;
    BitmapLabel* _seconds = nullptr;
    BitmapLabel* _hundredths = nullptr;
};

}  // namespace game

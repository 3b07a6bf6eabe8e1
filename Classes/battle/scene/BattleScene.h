#pragma once

#include "battle/model/BattleEntry.h"
#include "toolkit/MainScreen.h"

namespace game {

// The stage of a whole battle: the wait for the others, the battle itself, and its rewards.
class BattleScene : public MainScreen<BattleScene> {
public:
    static Scene* scene(BattleEntry entry);

    ScreenRole getRole() const override { return ScreenRole::BattleScene; }
    void onEnter() override;
    void onExit() override;

protected:
    void build() override;
};

}  // namespace game

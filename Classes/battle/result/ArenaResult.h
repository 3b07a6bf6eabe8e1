#pragma once

#include <functional>

#include "battle/result/ResultView.h"

namespace game {

// The arena: how far the player has moved on the ladder.
class ArenaResult : public ResultView {
public:
    static ArenaResult* create(const BattleResult& result, std::function<void()> onDone) {
        return make<ArenaResult>(result, std::move(onDone));
    }
    bool init(const BattleResult& result, std::function<void()> onDone);

private:
    void makeLadderPoint();
    void makeResultPoint();
    void makeWinningStreak();

    std::function<void()> _onDone;
    Node* _box = nullptr;
    Label* _points = nullptr;
};

}  // namespace game

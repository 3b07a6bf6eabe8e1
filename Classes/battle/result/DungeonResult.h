/*
 * Declares the panel for an ordinary battle, which handles the touch on the chest and its opening
 * as separate moments: the coins start to fly only from the opening. The landed coins are counted
 * in a field, because each coin's flight ends on its own.
 */
#pragma once

#include "battle/result/ResultView.h"

namespace game {

class ExpGauge;

// An ordinary battle: the hero with their experience, and the gold that springs from the chest.
class DungeonResult : public ResultView {
public:
    static DungeonResult* create(const BattleResult& result) { return make<DungeonResult>(result); }
    bool init(const BattleResult& result);

    void onChestTouched() override;
    void onChestOpened() override { letCoinsFly(); }
    Rect getRewardBox() const override { return REWARD_BOX; }

private:
    // Together with REWARD_BOX this fills RIGHT_BOX: 95 high, a gap of 3, then 37 make its 135.
    static constexpr Rect GOLD_BOX{{153, 144}, {135, 37}};
    static constexpr Rect REWARD_BOX{{153, 46}, {135, 95}};

    void addExperience();
    void addGold();
    void addEventPoints();

    void onLevelUp(int level);
    void showStats();
    void makeFatigueArrow();

    void letCoinsFly();
    Action* makeCoinFlight(int number);
    void landCoin();

    Node* _goldBox = nullptr;
    Node* _coin = nullptr;
    Label* _gold = nullptr;
    Node* _eventPoints = nullptr;
    ExpGauge* _gauge = nullptr;
    Node* _levelUp = nullptr;
    int _landedCoins = 0;
    int _coinSound = -1;
};

}  // namespace game

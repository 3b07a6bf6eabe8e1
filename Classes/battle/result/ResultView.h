#pragma once

#include <functional>
#include <string>

#include "battle/result/BattleResult.h"
#include "engine/text/Label.h"

namespace game {

// What the result's panel shows of one kind of battle; it covers the panel.
class ResultView : public Node {
public:
    static constexpr Size SIZE{300, 230};

    // The chest was touched: what was won begins to count.
    virtual void onChestTouched() {}
    // The chest opens.
    virtual void onChestOpened() {}
    // Where the chest stands, and its items after it.
    virtual Rect getRewardBox() const { return RIGHT_BOX; }

protected:
    static constexpr Rect LEFT_BOX{{12, 46}, {135, 135}};
    static constexpr Rect RIGHT_BOX{{153, 46}, {135, 135}};
    static constexpr float HERO_GROUND = 54;

    ResultView() = default;
    bool init(const BattleResult& result);

    Node* addBox(Rect place);
    // The player's hero in the left box, in turning light, and how long the battle took above.
    void addHero(float ground = HERO_GROUND);
    void addClearTime();
    // A line of the left box: a word, then its number.
    Label* addFigure(const char* key, const std::string& number, float y, float after, const char* sound);

    BattleResult _result;
    Node* _leftBox = nullptr;
    Label* _level = nullptr;
};

// `onDone` runs when the arena's points have been counted; the others don't call it.
ResultView* createResultView(const BattleResult& result, std::function<void()> onDone);

}  // namespace game

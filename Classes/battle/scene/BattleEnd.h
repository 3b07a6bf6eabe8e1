#pragma once

namespace game {

class BattleData;
class Monster;

// Whether the battle is decided, and how.
class BattleEnd {
public:
    explicit BattleEnd(BattleData& battle) : _battle(battle) {}

    // Once it is decided, nobody gives or takes orders any more.
    bool isOver() const;
    // Nobody may fight for longer than an hour.
    bool isTimeOut() const { return _isTimeOut; }
    // How this client tells the server that it has ended.
    int getClearCode() const;

    // --- What decides it ---
    // A monster has died.
    void checkClear(const Monster* dead);
    // A hero has died.
    void checkDefeat();
    void giveUp() { _isSurrender = true; }
    // Whether the battle goes on with that.
    bool withdrawSurrender();
    void updateClearTime(float dt);

private:
    BattleData& _battle;
    float _clockRest = 0;  // milliseconds that the clock has not shown yet
    bool _isClear = false;
    bool _isTimeOut = false;
    bool _isSurrender = false;
    bool _isDefeat = false;
};

}  // namespace game

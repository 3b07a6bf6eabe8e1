#pragma once

#include "battle/unit/UnitUpdates.h"
#include "lib/Game.h"

namespace engine {
class Node;
}

namespace game {

class BattleData;
class BattleEnd;
class BattleHud;

// Shows what the server has decided about units, and counts down what it gave them for a time.
class BattleUpdates : public UnitUpdates {
public:
    // It counts on that node.
    BattleUpdates(Node& stage, BattleData& battle, BattleHud& hud, const BattleEnd& end)
        : _stage(stage), _battle(battle), _hud(hud), _end(end) {}

    void updateHp(Unit* attacker, Unit* unit, int beforeHp, const std::vector<HpChange>& changes) override;
    void updateMp(Unit* attacker, Unit* unit, int beforeMp, int value) override;
    void updateBuff(Unit* unit, Buff* buff) override;
    void removeAllBuffs(Unit* unit) override;
    void updateRevivalCount(UnitId unit, int count, int64_t price) override;

    // --- Counting down ---
    // Every frame.
    void countBuffs(float dt, Unit* unit);
    void countCoolTimes(float dt);
    // A second of a fallen hero's waiting is over.
    void countRevival(int slot);

private:
    static void showHpChange(Unit* attacker, Unit* unit, const HpChange& change, float delay);
    static void showHeal(Unit* unit);

    Node& _stage;
    BattleData& _battle;
    BattleHud& _hud;
    const BattleEnd& _end;
};

}  // namespace game

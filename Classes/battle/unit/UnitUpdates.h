#pragma once

#include <string>
#include <vector>

#include "battle/model/UnitId.h"

namespace game {

class Buff;
class Unit;

// Applies to units what the server has decided about them, and shows it.
class UnitUpdates {
public:
    virtual ~UnitUpdates() = default;

    struct HpChange {
        std::string type;  // what is shown over the unit
        int value = 0;
        int effectSkill = 0;  // whose hit effect is shown; 0 is none
    };
    virtual void updateHp(Unit* attacker, Unit* unit, int beforeHp, const std::vector<HpChange>& changes) = 0;
    virtual void updateMp(Unit* attacker, Unit* unit, int beforeMp, int value) = 0;
    // Gives or takes a buff, as its kind says.
    virtual void updateBuff(Unit* unit, Buff* buff) = 0;
    // Gives a unit the buffs that it came with.
    void applyFirstBuffs(Unit* unit);
    virtual void removeAllBuffs(Unit* unit) = 0;
    virtual void updateRevivalCount(UnitId unit, int count, int64_t price) = 0;
};

}  // namespace game

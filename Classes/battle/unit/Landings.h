#pragma once

#include <vector>

#include "battle/model/Cell.h"
#include "battle/model/UnitId.h"
#include "engine/base/Ref.h"

namespace game {

class Combatant;
class NormalAttackEffect;
class SkillEffect;
class Unit;

// What happens when attacks and skills land, and when buffs strike others.
class Landings {
public:
    virtual ~Landings() = default;

    virtual void endNormalAttackEffect(NormalAttackEffect* effect, const std::vector<RefPtr<Combatant>>& hit,
                                       bool special) = 0;
    virtual void endSkillEffect(SkillEffect* effect) = 0;
    // Draws what a buff or mark does to others.
    virtual void strikeThroughBuff(UnitId sender, int skillNo, const std::vector<Cell>& cells,
                                   const std::vector<Unit*>& units) = 0;
};

}  // namespace game

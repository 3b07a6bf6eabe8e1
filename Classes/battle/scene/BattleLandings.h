#pragma once

#include "battle/unit/Landings.h"

namespace game {

class BattleData;
class BattleEffects;
class MonsterActions;
struct SkillResult;

// Shows what attacks, skills and buffs do to whom they reach, and reports it where this client has to.
class BattleLandings : public Landings {
public:
    BattleLandings(const BattleData& battle, const BattleEffects& effects, MonsterActions& monsters)
        : _battle(battle), _effects(effects), _monsters(monsters) {}

    void endNormalAttackEffect(NormalAttackEffect* effect, const std::vector<RefPtr<Combatant>>& hit,
                               bool special) override;
    void endSkillEffect(SkillEffect* effect) override;
    void strikeThroughBuff(UnitId sender, int skillNo, const std::vector<Cell>& cells,
                           const std::vector<Unit*>& units) override;

private:
    void reportSkillEnd(const SkillEffect& effect, const SkillResult& result) const;

    const BattleData& _battle;
    const BattleEffects& _effects;
    MonsterActions& _monsters;
};

}  // namespace game

#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "battle/model/UnitId.h"
#include "engine/base/Ref.h"

namespace game {

class Monster;
class NormalAttackEffect;
class Skill;
class SkillEffect;
class Unit;

// Where a landed skill's blast is drawn.
enum class BlastPlace { Nowhere, OnUnits, OnCells };

struct SkillResult {
    BlastPlace place = BlastPlace::Nowhere;
    std::vector<RefPtr<Unit>> targetUnitList;
    std::vector<BlastCell> targetPtList;
    std::vector<Hit> recUnitList;
};

struct NormalAttackResult {
    std::vector<RefPtr<Unit>> recUnitList;
    std::vector<BlastCell> blastPtList;
};

// Whom attacks and skills strike, and where.
class BattleSkillLibrary {
public:
    static SkillResult getResultSkillEffect(const SkillEffect* effect);
    static NormalAttackResult getResultNormalAttackEffect(const NormalAttackEffect* effect);
    // Where a monster aims its selected skill; nowhere when it can't.
    static Cell getReplaceTargetPtAsUseSkill(const Monster* monster, const Unit* target);
    // The colour "r:g:b" of a prism stone's letter; empty for any other.
    static std::string convertColorForPrismStone(std::string_view letter);
};

}  // namespace game

#pragma once

#include <string>
#include <vector>

#include "battle/model/Cell.h"

namespace game {

class Monster;
class Skill;
class Unit;

// What monsters can be asked to do in a battle, and who hears how it ended.
class MonsterActions {
public:
    virtual ~MonsterActions() = default;

    virtual void monsterActionWait(Monster* monster) = 0;
    virtual bool monsterSetMovePath(Cell cell, int no, bool wholeGrid) = 0;
    virtual void monsterActionNormalAttack(Monster* monster, Cell cell) = 0;
    virtual void monsterActionCast(Monster* monster, Skill* skill, Unit* target, Cell cell) = 0;
    virtual void monsterActionCastCancel(Monster* monster) = 0;
    virtual void monsterActionSkill(Monster* monster, Skill* skill, Unit* target, Cell cell) = 0;
    virtual void monsterActionSkill(Monster* monster, Skill* skill, const std::vector<Unit*>& units) = 0;
    virtual void monsterActionAddEffect(Monster* monster, int skillNo, Unit* before, Unit* next, Cell cell,
                                        int chainLightningCnt) = 0;
    virtual void monsterActionTeleport(Monster* monster, Cell cell, const std::string& cause, int no) = 0;
    virtual void monsterActionDie(Monster* monster) = 0;

    // --- How an action ended ---
    virtual void monsterActionResultCommon(Monster* monster) = 0;
    virtual void monsterActionResultCast(Monster* monster, Skill* skill, Unit* target, Cell cell) = 0;
    virtual void monsterActionResultSkill(Monster* monster, Skill* skill) = 0;
    virtual void endMonsterFade(Monster* monster) = 0;
};

}  // namespace game

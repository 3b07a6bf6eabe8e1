/*
 * Separates the monsters' decisions from how a battle carries them out: the AI, the patterns and
 * the buffs give orders through this interface, and a monster tells it when an action has ended.
 */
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

    virtual void wait(Monster* monster) = 0;
    // Takes the monster's number rather than a pointer, unlike the other orders. Monster::walkTo
    // drops the answer, so its callers aren't told whether the walk began.
    virtual bool sendMonster(Cell cell, int no, bool wholeGrid) = 0;
    virtual void attack(Monster* monster, Cell cell) = 0;
    virtual void cast(Monster* monster, Skill* skill, Unit* target, Cell cell) = 0;
    virtual void cancelCast(Monster* monster) = 0;
    virtual void useSkill(Monster* monster, Skill* skill, Unit* target, Cell cell) = 0;
    virtual void useSkill(Monster* monster, Skill* skill, const std::vector<Unit*>& units) = 0;
    // Takes the number of a skill, where cast and useSkill take the skill.
    virtual void leap(Monster* monster, int skillNo, Unit* before, Unit* next, Cell cell, int chainLightningCount) = 0;
    virtual void teleport(Monster* monster, Cell cell, const std::string& cause, int no) = 0;
    virtual void die(Monster* monster) = 0;

    // --- How an action ended ---
    virtual void onActionEnded(Monster* monster) = 0;
    virtual void onCastEnded(Monster* monster, Skill* skill, Unit* target, Cell cell) = 0;
    virtual void onSkillEnded(Monster* monster, Skill* skill) = 0;
    virtual void onFaded(Monster* monster) = 0;
};

}  // namespace game

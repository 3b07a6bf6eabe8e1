#pragma once

#include <string>

#include "battle/model/Cell.h"

namespace game {

class Hero;
class Skill;
class Unit;

// What heroes can be asked to do in a battle, and who hears how it ended.
class HeroActions {
public:
    virtual ~HeroActions() = default;

    virtual void wait(Hero* hero) = 0;
    // Sends a hero to a cell; false when there is no way.
    virtual bool sendHero(Cell cell, int slot, bool noMarker) = 0;
    virtual void attack(Hero* hero, bool special) = 0;
    virtual void cast(Hero* hero, Skill* skill, Unit* target, Cell cell) = 0;
    virtual void cancelCast(Hero* hero) = 0;
    virtual void useSkill(Hero* hero, Skill* skill, Unit* target, Cell cell) = 0;
    virtual void revive(Hero* hero, Cell cell) = 0;
    // Puts a hero elsewhere. `cause` and `no` tell what took it there: "tile", "skill" ..., and its number.
    virtual void teleport(Hero* hero, Cell cell, const std::string& cause, int no) = 0;
    virtual void die(Hero* hero) = 0;

    // --- How an action ended ---
    // A wait, step, death, revival or normal attack.
    virtual void onActionEnded(Hero* hero) = 0;
    virtual void onCastEnded(Hero* hero, Skill* skill, Unit* target, Cell cell) = 0;
    virtual void onSkillEnded(Hero* hero, Skill* skill) = 0;
};

}  // namespace game

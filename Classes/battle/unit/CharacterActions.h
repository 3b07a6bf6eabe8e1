#pragma once

#include <string>

#include "battle/model/Cell.h"

namespace game {

class Hero;
class Skill;
class Unit;

// What player units can be asked to do in a battle, and who hears how it ended.
class CharacterActions {
public:
    virtual ~CharacterActions() = default;

    virtual void wait(Hero* character) = 0;
    // Sends a character to a cell; false when there is no way.
    virtual bool sendCharacter(Cell cell, int slot, bool noMarker) = 0;
    virtual void attack(Hero* character, bool special) = 0;
    virtual void cast(Hero* character, Skill* skill, Unit* target, Cell cell) = 0;
    virtual void cancelCast(Hero* character) = 0;
    virtual void useSkill(Hero* character, Skill* skill, Unit* target, Cell cell) = 0;
    virtual void revive(Hero* character, Cell cell) = 0;
    // Puts a character elsewhere. `cause` and `no` tell what took it there: "tile", "skill" ..., and its number.
    virtual void teleport(Hero* character, Cell cell, const std::string& cause, int no) = 0;
    virtual void die(Hero* character) = 0;

    // --- How an action ended ---
    // A wait, step, death, revival or normal attack.
    virtual void onActionEnded(Hero* character) = 0;
    virtual void onCastEnded(Hero* character, Skill* skill, Unit* target, Cell cell) = 0;
    virtual void onSkillEnded(Hero* character, Skill* skill) = 0;
};

}  // namespace game

#pragma once

#include <string>

#include "battle/model/Cell.h"

namespace game {

class BCharacter;
class Skill;
class Unit;

// What player units can be asked to do in a battle, and who hears how it ended.
class CharacterActions {
public:
    virtual ~CharacterActions() = default;

    virtual void characterActionWait(BCharacter* character) = 0;
    // Sends a character to a cell; false when there is no way.
    virtual bool characterSetMovePath(Cell cell, int slot, bool noMarker) = 0;
    virtual void characterActionNormalAttack(BCharacter* character, bool special) = 0;
    virtual void characterActionCast(BCharacter* character, Skill* skill, Unit* target, Cell cell) = 0;
    virtual void characterActionCastCancel(BCharacter* character) = 0;
    virtual void characterActionSkill(BCharacter* character, Skill* skill, Unit* target, Cell cell) = 0;
    virtual void characterActionRevival(BCharacter* character, Cell cell) = 0;
    // Puts a character elsewhere. `cause` and `no` tell what took it there: "tile", "skill" ..., and its number.
    virtual void characterActionTeleport(BCharacter* character, Cell cell, const std::string& cause, int no) = 0;
    virtual void characterActionDie(BCharacter* character) = 0;
    // Sets the seconds until the player's unit may strike again.
    virtual void setNormalAtkDt(float seconds) = 0;
    virtual float getNormalAtkDt() = 0;

    // --- How an action ended ---
    // A wait, step, death, revival or normal attack.
    virtual void characterActionResultCommon(BCharacter* character) = 0;
    virtual void characterActionResultCast(BCharacter* character, Skill* skill, Unit* target, Cell cell) = 0;
    virtual void characterActionResultSkill(BCharacter* character, Skill* skill) = 0;
};

}  // namespace game

#pragma once

#include <algorithm>

#include "battle/unit/CharacterActions.h"

namespace game {

class BattleData;
class BattleLayer;

// Lets player units act. Each client shows all of them, and reports what its own player's one does.
class BattleCharacters : public CharacterActions {
public:
    BattleCharacters(BattleLayer& layer, BattleData& battle) : _layer(layer), _battle(battle) {}

    void characterActionWait(BCharacter* character) override;
    bool characterSetMovePath(Cell cell, int slot, bool noMarker) override;
    void characterActionWalk(BCharacter* character);
    void characterActionNormalAttack(BCharacter* character, bool special) override;
    void characterActionCast(BCharacter* character, Skill* skill, Unit* target, Cell cell) override;
    void characterActionCastCancel(BCharacter* character) override;
    void characterActionSkill(BCharacter* character, Skill* skill, Unit* target, Cell cell) override;
    void characterActionRevival(BCharacter* character, Cell cell) override;
    void characterActionTeleport(BCharacter* character, Cell cell, const std::string& cause, int no) override;
    void characterActionDie(BCharacter* character) override;

    void characterActionResultCommon(BCharacter* character) override;
    void characterActionResultCast(BCharacter* character, Skill* skill, Unit* target, Cell cell) override;
    void characterActionResultSkill(BCharacter* character, Skill* skill) override;

    void setNormalAtkDt(float seconds) override { _normalAtkDt = seconds; }
    float getNormalAtkDt() override { return _normalAtkDt; }
    // Every frame.
    void normalAtkTimeDown(float dt) { _normalAtkDt = std::max(0.0f, _normalAtkDt - dt); }

private:
    void endSwing(BCharacter* character);

    BattleLayer& _layer;
    BattleData& _battle;
    float _normalAtkDt = 0;
};

}  // namespace game

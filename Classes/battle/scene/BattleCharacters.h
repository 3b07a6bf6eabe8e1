/*
 * Declares the class that turns orders for player units into actions and decides what follows
 * them. An action is started by one of the order methods, and the matching one of the three
 * methods for endings is called when it is over.
 */
#pragma once

#include "battle/unit/CharacterActions.h"

namespace game {

class BattleData;
class BattleLayer;

// Lets player units act. Each client shows all of them, and reports what its own player's one does.
class BattleCharacters : public CharacterActions {
public:
    // Both are kept as references and not owned, so they have to outlive this object.
    BattleCharacters(BattleLayer& layer, BattleData& battle) : _layer(layer), _battle(battle) {}

    void wait(Hero* character) override;
    bool sendCharacter(Cell cell, int slot, bool noMarker) override;
    // Not part of the interface: one step along the stored path.
    void walk(Hero* character);
    void attack(Hero* character, bool special) override;
    void cast(Hero* character, Skill* skill, Unit* target, Cell cell) override;
    void cancelCast(Hero* character) override;
    void useSkill(Hero* character, Skill* skill, Unit* target, Cell cell) override;
    void revive(Hero* character, Cell cell) override;
    void teleport(Hero* character, Cell cell, const std::string& cause, int no) override;
    void die(Hero* character) override;

    void onActionEnded(Hero* character) override;
    void onCastEnded(Hero* character, Skill* skill, Unit* target, Cell cell) override;
    void onSkillEnded(Hero* character, Skill* skill) override;

private:
    void endSwing(Hero* character);

    BattleLayer& _layer;
    BattleData& _battle;
};

}  // namespace game

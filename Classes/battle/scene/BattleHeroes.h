/*
 * Declares the class through which heroes are ordered about and through which they tell that an
 * action has ended. It takes both as a HeroActions, so callers need not know the layer behind it.
 */
#pragma once

#include "battle/unit/HeroActions.h"

namespace game {

class BattleData;
class BattleLayer;

// Lets heroes act. Each client shows all of them, and reports what its own player's one does.
class BattleHeroes : public HeroActions {
public:
    BattleHeroes(BattleLayer& layer, BattleData& battle) : _layer(layer), _battle(battle) {}

    void wait(Hero* hero) override;
    bool sendHero(Cell cell, int slot, bool noMarker) override;
    // One step only; onActionEnded calls it again for the next.
    void walk(Hero* hero);
    void attack(Hero* hero, bool special) override;
    void cast(Hero* hero, Skill* skill, Unit* target, Cell cell) override;
    void cancelCast(Hero* hero) override;
    void useSkill(Hero* hero, Skill* skill, Unit* target, Cell cell) override;
    void revive(Hero* hero, Cell cell) override;
    void teleport(Hero* hero, Cell cell, const std::string& cause, int no) override;
    void die(Hero* hero) override;

    void onActionEnded(Hero* hero) override;
    void onCastEnded(Hero* hero, Skill* skill, Unit* target, Cell cell) override;
    void onSkillEnded(Hero* hero, Skill* skill) override;

private:
    // The own hero's swing leads on to the player's orders, another's to waiting.
    void endSwing(Hero* hero);

    // Held by reference, so the layer and the battle must outlive this object.
    BattleLayer& _layer;
    BattleData& _battle;
};

}  // namespace game

#pragma once

#include "battle/model/Cell.h"
#include "engine/scene/Node.h"

namespace game {

class Hero;
class BattleData;
class BattleLayer;
class Item;
class Skill;
class Unit;

// What the player wants their hero to do, and how the hero goes on with it by itself.
class PlayerOrders {
public:
    PlayerOrders(BattleLayer& layer, BattleData& battle) : _layer(layer), _battle(battle) {}

    // --- What the player orders ---
    // A point of the stage was touched.
    void touch(Vec2 point);
    // A unit was chosen on a panel, which is like a touch on it.
    void choose(Unit* unit);
    void attack(Unit* unit);
    void useSkill(Skill* skill);
    void useItem(const Item* item) const;
    // Casts the chosen skill, or waits for its target.
    void confirmSkill();
    void endAiming();

    // --- What comes after an action of the hero ---
    void onStepEnded();
    void onSwingEnded();
    void onSkillEnded(const Skill& skill);

private:
    Hero& me() const;
    bool isAiming() const;

    void touchFreely(Vec2 point, Unit* unit);
    void touchForSkill(Vec2 point);
    void aimSkillAtCell(Vec2 point);
    void aimSkillAtUnit(Unit* unit);
    void castOrRefuse(Unit* unit, Cell cell);
    void castAtTarget(Unit* unit, Cell cell);

    void goOnToCast();
    // Strikes, or goes to where it can.
    void attackOrApproach(Unit* target);
    // Gives it up where there is no way.
    void approach(Unit* target, bool useSkill);
    void forgetTarget();

    BattleLayer& _layer;
    BattleData& _battle;
};

}  // namespace game

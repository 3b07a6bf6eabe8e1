#pragma once

#include "battle/unit/MonsterActions.h"

namespace game {

class BattleData;
class BattleEnd;
class BattleField;
class BattleHud;
class CastWarnings;

// Lets monsters act. The owner's client decides and reports it; the others play it when they hear of it.
class BattleMonsters : public MonsterActions {
public:
    BattleMonsters(BattleField& field, BattleData& battle, BattleHud& hud, BattleEnd& end, CastWarnings& warnings)
        : _field(field), _battle(battle), _hud(hud), _end(end), _warnings(warnings) {}

    void wait(Monster* monster) override;
    bool sendMonster(Cell cell, int no, bool wholeGrid) override;
    void attack(Monster* monster, Cell cell) override;
    void cast(Monster* monster, Skill* skill, Unit* target, Cell cell) override;
    void cancelCast(Monster* monster) override;
    void useSkill(Monster* monster, Skill* skill, Unit* target, Cell cell) override;
    void useSkill(Monster* monster, Skill* skill, const std::vector<Unit*>& units) override;
    void leap(Monster* monster, int skillNo, Unit* before, Unit* next, Cell cell, int chainLightningCount) override;
    void teleport(Monster* monster, Cell cell, const std::string& cause, int no) override;
    void die(Monster* monster) override;
    // Shows a monster that was dead before it came here.
    void lieDead(Monster* monster);

    void onActionEnded(Monster* monster) override;
    void onCastEnded(Monster* monster, Skill* skill, Unit* target, Cell cell) override;
    void onSkillEnded(Monster* monster, Skill* skill) override;
    void onFaded(Monster* monster) override;

private:
    void walk(Monster* monster, bool wholeGrid);
    // Ends a monster's cast and takes its warnings away.
    void breakCast(Monster* monster);
    void startMonsterSkill(Monster* monster, Skill* skill, Unit* target, Cell cell, const std::vector<Unit*>& units);
    void leapOn(Monster* monster, Skill* skill, Unit* before, Unit* next, Cell cell, int leaps);
    // Ends all that ends with a monster's life.
    void forgetAll(Monster* monster);

    BattleField& _field;
    BattleData& _battle;
    BattleHud& _hud;
    BattleEnd& _end;
    CastWarnings& _warnings;
};

}  // namespace game

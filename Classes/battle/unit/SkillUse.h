#pragma once

#include <vector>

#include "battle/model/Cell.h"
#include "engine/base/Ref.h"
#include "engine/base/Types.h"
#include "lib/Game.h"

namespace game {

class Skill;
class Unit;

// How a unit uses a skill: its motion and what flies out of it, or its charge at the aim.
class SkillUse {
public:
    explicit SkillUse(Unit& unit);
    ~SkillUse();

    // The aim is a unit or else a cell. `units`: whom a skill that strikes several units at once aims at.
    void begin(Skill* skill, Unit* target, Cell cell, const std::vector<Unit*>& units);
    // Forgets whom the last skill was about.
    void leaveBattle();

private:
    float playSkillMotion() const;
    void startSkillEffects(float impact, const std::vector<Unit*>& units);
    void addSkillEffect(Unit* target, float delay, bool reports, const Vec2* start = nullptr);

    // --- Charges ---
    void beginCharge();
    void chargeOn();
    void endCharge();
    void leaveDust() const;

    Unit& _unit;
    RefPtr<Skill> _skill;
    RefPtr<Unit> _target;
    Cell _cell;
    int _chargeDistance = 0;
};

}  // namespace game

#pragma once

#include "battle/model/Cell.h"

namespace game {

class Monster;
class MonsterPatterns;
class Unit;

// How a monster decides what to do next, on the owner's client. What it does beside plain fighting is up to its
// patterns.
class MonsterAi {
public:
    MonsterAi(Monster& monster, MonsterPatterns& patterns) : _monster(monster), _patterns(patterns) {}

    void startAI();
    void endAI();
    void monsterAI();
    // For how long it has done nothing.
    void setStanbyTime(float seconds) { _standbyTime = seconds; }
    // For how long it has had no target; after a while it moves about.
    float getRoamRegeneration() const { return _roamRegeneration; }
    void setRoamRegeneration(float seconds) { _roamRegeneration = seconds; }
    float getMaxRoamRegeneration() const { return 5; }

private:
    void returnHome();
    bool sees(const Unit* unit) const;
    void fight();
    void lookOut();
    void wander();

    Monster& _monster;
    MonsterPatterns& _patterns;
    float _standbyTime = 0;
    float _roamRegeneration = 0;
};

}  // namespace game

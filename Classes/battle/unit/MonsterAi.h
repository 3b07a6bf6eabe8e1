#pragma once

#include "battle/model/Cell.h"

namespace game {

class Hero;
class Monster;
class MonsterPatterns;
class Unit;

// How a monster decides what to do next, on the owner's client. What it does beside plain fighting is up to its
// patterns.
class MonsterAi {
public:
    MonsterAi(Monster& monster, MonsterPatterns& patterns) : _monster(monster), _patterns(patterns) {}

    void startAi();
    void endAi();
    void think();
    // How long the monster has done nothing.
    void setStandbyTime(float seconds) { _standbyTime = seconds; }
    // How long the monster has had no target; after a while it moves about.
    float getIdleTime() const { return _idleTime; }
    void setIdleTime(float seconds) { _idleTime = seconds; }
    float getLongestIdleTime() const { return 5; }

private:
    void returnHome();
    bool sees(const Unit* unit) const;
    // The nearest living hero, if the monster sees it.
    Hero* findNearestInSight() const;
    void fight();
    void lookOut();
    void wander();

    Monster& _monster;
    MonsterPatterns& _patterns;
    float _standbyTime = 0;
    float _idleTime = 0;
};

}  // namespace game

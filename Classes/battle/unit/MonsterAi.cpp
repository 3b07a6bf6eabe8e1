/*
 * Lets a monster think at a fixed interval, as long as startAi's timer runs. Each thought moves
 * the pattern clock on, drops targets that are gone, and then gives a running or newly due pattern
 * precedence over plain fighting. Without a target an idle monster looks for the nearest hero in
 * sight or strolls around its first cell. Orders go out through walkTo and MonsterActions, and
 * later thoughts see their effect in the monster's state.
 */
#include "battle/unit/MonsterAi.h"

#include <limits>

#include "battle/rules/Reach.h"
#include "battle/rules/Ways.h"
#include "battle/unit/BattleField.h"
#include "battle/unit/BattleManager.h"
#include "battle/unit/Hero.h"
#include "battle/unit/Monster.h"
#include "battle/unit/MonsterActions.h"
#include "engine/base/Clock.h"
#include "engine/base/Director.h"
#include "lib/Geometry.h"

namespace game {
namespace {

// The timer is told apart by the monster and this name, so each monster has one of its own.
constexpr const char* AI_TIMER = "think";
// A target that it can't get at bores it.
constexpr float LONGEST_STANDBY = 10;

}  // namespace

// May be called again while the AI runs; the timer isn't doubled.
void MonsterAi::startAi() {
    Scheduler& scheduler = Director::getInstance()->getScheduler();
    if (!scheduler.isScheduled(&_monster, AI_TIMER))
        scheduler.schedule(&_monster, AI_TIMER, {.interval = MonsterPatterns::AI_INTERVAL}, [this](float) { think(); });
}

// A pattern still waiting for the monster to be idle has a timer of its own, which would start it
// after the AI has ended.
void MonsterAi::endAi() {
    Director::getInstance()->getScheduler().unschedule(&_monster, AI_TIMER);
    _patterns.cancelPending();
}

void MonsterAi::think() {
    if (!battleData() || !_monster.getField() || _monster.isDead()) return;
    // Both clocks run before the early returns below, so time counts while a pattern is pending or
    // "concentration" holds the monster.
    _patterns.countTime();
    _standbyTime += MonsterPatterns::AI_INTERVAL;
    if (_patterns.isPending()) return;
    if (_standbyTime > LONGEST_STANDBY && _monster.getRoam() > 0 && _monster.getTarget()) returnHome();
    if (_monster.hasBuff("concentration")) return;
    const Unit* target = _monster.getTarget();
    if (target && (target->isDead() || target->isInOtherDimension())) _monster.setTarget(nullptr);

    if (_monster.getTarget()) {
        if (_patterns.isInPattern()) {
            _patterns.continuePattern();
            return;
        }
        if (_patterns.beginPattern()) return;
        fight();
    }
    // Asked again because fight may have dropped the target; an idle monster then looks for
    // another within the same thought.
    if (!_monster.getTarget() && _monster.getState() == UnitState::Wait) lookOut();
}

// Gives up the target, the selected skill and any running pattern, and starts the standby time
// anew. It needs a roam above 0 for wander, which think checks.
void MonsterAi::returnHome() {
    _standbyTime = 0;
    _monster.setTarget(nullptr);
    _monster.setSelectedSkill(nullptr);
    _patterns.setPattern(-1, -1);
    wander();
}

// False for null, which findNearestInSight relies on, and for units that aren't heroes.
bool MonsterAi::sees(const Unit* unit) const {
    return dynamic_cast<const Hero*>(unit) &&
           distanceInTenths(_monster.getCell(), unit->getCell()) <= _monster.getSight();
}

// Sight is tested once at the end: if the nearest living hero is out of sight, so are the others.
// Of two at the same distance the first stays.
Hero* MonsterAi::findNearestInSight() const {
    Hero* nearest = nullptr;
    int shortest = std::numeric_limits<int>::max();
    for (const auto& [slot, hero] : battleData()->getAllHeroes()) {
        const int distance = distanceInTenths(_monster.getCell(), hero->getCell());
        if (hero->isDead() || distance >= shortest) continue;
        shortest = distance;
        nearest = hero;
    }
    return sees(nearest) ? nearest : nullptr;
}

void MonsterAi::fight() {
    // A walker gives up a target that it has lost from sight. What follows is for an idle monster.
    if (_monster.getState() == UnitState::Walk && !sees(_monster.getTarget())) _monster.setTarget(nullptr);
    if (_monster.getState() != UnitState::Wait) return;

    _monster.turnToMostHated();
    const Unit* target = _monster.getTarget();
    if (!target) return;
    const BattleGrid& grid = battleData()->getGrid();
    const Cell cell = _monster.getCell();
    const int range = _monster.getAttackRange();
    const int size = _monster.getSize();
    if (isInAttackRange(&_monster, target)) {
        _monster.getField()->getMonsterActions().attack(&_monster, {});
    } else if (sees(target)) {
        _monster.walkTo(findRoomyApproach(grid, cell, range, target->getCell(), size), false);
    } else if (Hero* nearest = findNearestInSight()) {
        // The most hated one is neither in reach nor in sight, so whoever is nearest takes its
        // place.
        _monster.setTarget(nearest);
        _monster.walkTo(findApproach(grid, cell, range, nearest->getCell(), size), false);
    } else {
        _monster.setTarget(nullptr);
    }
}

void MonsterAi::lookOut() {
    if (Hero* nearest = findNearestInSight()) {
        _monster.setTarget(nearest);
        _monster.walkTo(findApproach(battleData()->getGrid(), _monster.getCell(), _monster.getAttackRange(),
                                     nearest->getCell(), _monster.getSize()),
                        true);
    } else if (_idleTime > getLongestIdleTime() - 1 && _monster.getRoam() > 0) {
        wander();
    }
}

void MonsterAi::wander() {
    const int roam = _monster.getRoam();
    // The offset runs from 2 - roam to roam in steps of 2. A roam of 4 gives -2, 0, 2 or 4 on each
    // axis. A roam below 1 would leave randomInt an empty range.
    const int x = randomInt(0, roam - 1);
    const int y = randomInt(0, roam - 1);
    _monster.walkTo(_monster.getStartCell() + Cell{2 * x, 2 * y} + Cell{2 - roam, 2 - roam}, true);
}

}  // namespace game

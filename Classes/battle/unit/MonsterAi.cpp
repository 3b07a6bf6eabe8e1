// How a monster decides what to do next, on the owner's client. What it does in its patterns is in MonsterPatterns.cpp.

#include "battle/model/BattleManager.h"
#include "battle/rules/BattleLibrary.h"
#include "battle/unit/BCharacter.h"
#include "battle/unit/BattleField.h"
#include "battle/unit/Monster.h"
#include "battle/unit/MonsterActions.h"
#include "engine/base/Clock.h"
#include "engine/base/Director.h"

namespace game {
namespace {

constexpr const char* AI_TIMER = "monsterAI";
constexpr const char* STANDBY_TIMER = "stanbyPatternScheduler";
// A target that it can't get at bores it.
constexpr float LONGEST_STANDBY = 10;

Scheduler& scheduler() {
    return Director::getInstance()->getScheduler();
}

}  // namespace

void Monster::startAI() {
    if (!scheduler().isScheduled(this, AI_TIMER))
        scheduler().schedule(this, AI_TIMER, {.interval = AI_INTERVAL}, [this](float) { monsterAI(); });
}

void Monster::endAI() {
    scheduler().unschedule(this, AI_TIMER);
    scheduler().unschedule(this, STANDBY_TIMER);
}

// A pattern begins as soon as the monster has finished what it is about.
void Monster::startPatternWhenIdle() {
    if (_state == kUnitState::Wait) {
        startPattern();
        return;
    }
    scheduler().schedule(this, STANDBY_TIMER, {.interval = 0.01f}, [this](float) {
        if (_state != kUnitState::Wait) return;
        scheduler().unschedule(this, STANDBY_TIMER);
        startPattern();
    });
}

void Monster::monsterAI() {
    if (!battleData() || !_field || isDead()) return;
    _aiTime += AI_INTERVAL;
    _standbyTime += AI_INTERVAL;
    if (scheduler().isScheduled(this, STANDBY_TIMER)) return;
    if (_standbyTime > LONGEST_STANDBY && _roam > 0 && _targetUnit) returnHome();
    if (hasBuff("concentration")) return;
    if (_targetUnit && (_targetUnit->isDead() || _targetUnit->getIsOtherDimension())) setTargetUnit(nullptr);

    if (_targetUnit) {
        if (_patternIndex >= 0) {
            continuePattern();
            return;
        }
        if (beginPattern()) return;
        fight();
    }
    if (!_targetUnit && _state == kUnitState::Wait) lookOut();
}

void Monster::returnHome() {
    _standbyTime = 0;
    setTargetUnit(nullptr);
    setSelectedSkill(nullptr);
    setPattern(-1, -1);
    wander();
}

void Monster::fight() {
    const auto sees = [this](const Unit* unit) {
        return BattleLibrary::isExistTargetInSight(this, dynamic_cast<const BCharacter*>(unit));
    };
    if (_state == kUnitState::Walk && !sees(_targetUnit)) setTargetUnit(nullptr);
    if (_state != kUnitState::Wait) return;

    resetTargetUnit();
    if (!_targetUnit) return;
    const BattleGrid& grid = battleData()->getMatrixDataList();
    if (BattleLibrary::isExistTargetInAttRange(this, _targetUnit)) {
        _field->getMonsterActions().monsterActionNormalAttack(this, {});
    } else if (sees(_targetUnit)) {
        walkTo(BattleLibrary::getTargetCoord2(grid, _cell, _attRange, _targetUnit->getCell(), _size), false);
    } else if (BCharacter* nearest = BattleLibrary::getTargetCharacter(this)) {
        setTargetUnit(nearest);
        walkTo(BattleLibrary::getTargetCoord(grid, _cell, _attRange, nearest->getCell(), _size), false);
    } else {
        setTargetUnit(nullptr);
    }
}

void Monster::lookOut() {
    if (BCharacter* nearest = BattleLibrary::getTargetCharacter(this)) {
        setTargetUnit(nearest);
        const BattleGrid& grid = battleData()->getMatrixDataList();
        walkTo(BattleLibrary::getTargetCoord(grid, _cell, _attRange, nearest->getCell(), _size), true);
    } else if (_roamRegeneration > getMaxRoamRegeneration() - 1 && _roam > 0) {
        wander();
    }
}

void Monster::wander() {
    const int x = randomInt(0, _roam - 1);
    const int y = randomInt(0, _roam - 1);
    walkTo(_startCell + Cell{2 * x, 2 * y} + Cell{2 - _roam, 2 - _roam}, true);
}

void Monster::walkTo(Cell cell, bool wholeGrid) {
    if (!cell.isNone()) _field->getMonsterActions().monsterSetMovePath(cell, _no, wholeGrid);
}

}  // namespace game

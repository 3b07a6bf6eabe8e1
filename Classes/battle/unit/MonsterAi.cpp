#include "battle/unit/MonsterAi.h"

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
// A target that it can't get at bores it.
constexpr float LONGEST_STANDBY = 10;

}  // namespace

void MonsterAi::startAI() {
    Scheduler& scheduler = Director::getInstance()->getScheduler();
    if (!scheduler.isScheduled(&_monster, AI_TIMER))
        scheduler.schedule(&_monster, AI_TIMER, {.interval = MonsterPatterns::AI_INTERVAL},
                           [this](float) { monsterAI(); });
}

void MonsterAi::endAI() {
    Director::getInstance()->getScheduler().unschedule(&_monster, AI_TIMER);
    _patterns.cancelPending();
}

void MonsterAi::monsterAI() {
    if (!battleData() || !_monster.getDelegate() || _monster.isDead()) return;
    _patterns.countTime();
    _standbyTime += MonsterPatterns::AI_INTERVAL;
    if (_patterns.isPending()) return;
    if (_standbyTime > LONGEST_STANDBY && _monster.getRoam() > 0 && _monster.getTargetUnit()) returnHome();
    if (_monster.hasBuff("concentration")) return;
    const Unit* target = _monster.getTargetUnit();
    if (target && (target->isDead() || target->getIsOtherDimension())) _monster.setTargetUnit(nullptr);

    if (_monster.getTargetUnit()) {
        if (_patterns.isInPattern()) {
            _patterns.continuePattern();
            return;
        }
        if (_patterns.beginPattern()) return;
        fight();
    }
    if (!_monster.getTargetUnit() && _monster.getUnitState() == kUnitState::Wait) lookOut();
}

void MonsterAi::returnHome() {
    _standbyTime = 0;
    _monster.setTargetUnit(nullptr);
    _monster.setSelectedSkill(nullptr);
    _patterns.setPattern(-1, -1);
    wander();
}

bool MonsterAi::sees(const Unit* unit) const {
    return BattleLibrary::isExistTargetInSight(&_monster, dynamic_cast<const BCharacter*>(unit));
}

void MonsterAi::fight() {
    if (_monster.getUnitState() == kUnitState::Walk && !sees(_monster.getTargetUnit())) _monster.setTargetUnit(nullptr);
    if (_monster.getUnitState() != kUnitState::Wait) return;

    _monster.resetTargetUnit();
    const Unit* target = _monster.getTargetUnit();
    if (!target) return;
    const BattleGrid& grid = battleData()->getMatrixDataList();
    const Cell cell = _monster.getCell();
    const int range = _monster.getAttRange();
    const int size = _monster.getSize();
    if (BattleLibrary::isExistTargetInAttRange(&_monster, target)) {
        _monster.getDelegate()->getMonsterActions().monsterActionNormalAttack(&_monster, {});
    } else if (sees(target)) {
        _monster.walkTo(BattleLibrary::getTargetCoord2(grid, cell, range, target->getCell(), size), false);
    } else if (BCharacter* nearest = BattleLibrary::getTargetCharacter(&_monster)) {
        _monster.setTargetUnit(nearest);
        _monster.walkTo(BattleLibrary::getTargetCoord(grid, cell, range, nearest->getCell(), size), false);
    } else {
        _monster.setTargetUnit(nullptr);
    }
}

void MonsterAi::lookOut() {
    if (BCharacter* nearest = BattleLibrary::getTargetCharacter(&_monster)) {
        _monster.setTargetUnit(nearest);
        _monster.walkTo(BattleLibrary::getTargetCoord(battleData()->getMatrixDataList(), _monster.getCell(),
                                                      _monster.getAttRange(), nearest->getCell(), _monster.getSize()),
                        true);
    } else if (_roamRegeneration > getMaxRoamRegeneration() - 1 && _monster.getRoam() > 0) {
        wander();
    }
}

void MonsterAi::wander() {
    const int roam = _monster.getRoam();
    const int x = randomInt(0, roam - 1);
    const int y = randomInt(0, roam - 1);
    _monster.walkTo(_monster.getStartCell() + Cell{2 * x, 2 * y} + Cell{2 - roam, 2 - roam}, true);
}

}  // namespace game

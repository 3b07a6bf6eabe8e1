// The patterns by which a monster uses its skills, on the owner's client.

#include <algorithm>
#include <cmath>
#include <utility>

#include "battle/model/BattleManager.h"
#include "battle/rules/BattleLibrary.h"
#include "battle/rules/BattleSkillLibrary.h"
#include "battle/unit/BCharacter.h"
#include "battle/unit/BattleField.h"
#include "battle/unit/Monster.h"
#include "battle/unit/MonsterActions.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "model/SkillNumbers.h"
#include "network/BattleReports.h"

namespace game {
namespace {

using Condition = AttackPattern::Condition;

// Skills that may be thrown at somebody else than the monster's target.
constexpr std::initializer_list<int> THROWN_SKILLS = {77, 78,  79,  82,  83,  84,  85,  86,  87,  88,  89,
                                                      90, 100, 117, 122, 146, 157, 159, 160, 163, 164, 165};
// Of these, those that have an aim of their own beside the unit.
constexpr std::initializer_list<int> AIMED_SKILLS = {77, 146, 159, 163};
constexpr int CHARGE = 146;
constexpr int OWN_GROUND = 153;
constexpr int PARTY_SKILL = 154;
// They take the unit along with the cell.
constexpr std::initializer_list<int> CELL_AND_UNIT_SKILLS = {159, 163};

bool isPeriodOver(float time, float period) {
    const int hundredths = static_cast<int>(double{period} * 100);
    return hundredths > 0 && time >= period && static_cast<int>(double{time} * 100) % hundredths == 0;
}

}  // namespace

// --- Which one runs ---

void Monster::setPattern(int index, int detailIndex) {
    _patternIndex = index;
    _patternDetailIndex = detailIndex;
    _isSkillMoving = false;
    BattleReports::updatePattern({UnitType::Monster, _no}, _aiTime, index, detailIndex);
}

// Null when none runs, or when another client has told of one that is not here.
PatternStep* Monster::findStep() {
    const auto index = static_cast<size_t>(_patternIndex);
    const auto detail = static_cast<size_t>(_patternDetailIndex);
    if (index >= _patterns.size() || detail >= _patterns[index].steps.size()) return nullptr;
    return &_patterns[index].steps[detail];
}

bool Monster::beginPattern() {
    const bool isBusy = _state == kUnitState::Cast || _state == kUnitState::Skill;
    const int index = isBusy ? -1 : checkPattern();
    if (index >= 0) _path.clear();
    setPattern(index, index >= 0 ? 0 : -1);
    if (index >= 0) startPatternWhenIdle();
    return index >= 0;
}

void Monster::continuePattern() {
    if (_state != kUnitState::Wait) return;
    PatternStep* step = findStep();
    if (step && isStepRunning(*step)) return;
    ++_patternDetailIndex;
    if (findStep()) {
        setPattern(_patternIndex, _patternDetailIndex);
        startPattern();
    } else {
        setPattern(-1, -1);
    }
}

bool Monster::isStepRunning(PatternStep& step) {
    if (step.type == PatternStep::Type::Wait) return _aiTime < step.waitUntil;
    if (step.type == PatternStep::Type::Other) return false;
    if (!_path.empty()) return true;
    if (!std::exchange(_isSkillMoving, false)) return false;
    useSkillPattern(step, false);
    return true;
}

// --- When one begins ---

int Monster::checkPattern() {
    const float factor = getPatternFactor();
    for (size_t i = 0; i < _patterns.size(); ++i)
        if (isPatternDue(_patterns[i], factor)) return static_cast<int>(i);
    return -1;
}

// The more there are against it, the faster it is.
float Monster::getPatternFactor() const {
    const BattleData* battle = battleData();
    const float factor = battle->getDifficulty() == "NORMAL" ? _patternFactorN : _patternFactorH;
    const size_t count = battle->getAllCharacters().size();
    return count > 1 ? std::max(factor - static_cast<float>(count - 1) * 0.5f, 1.0f) : factor;
}

bool Monster::isPatternDue(AttackPattern& pattern, float factor) const {
    const bool isWeak = _curHp <= _maxHp / 100 * pattern.hpPercent;
    switch (pattern.condition) {
        case Condition::Timeout:
            if (pattern.begun >= pattern.count || _aiTime < pattern.limitTime) return false;
            ++pattern.begun;
            return true;
        case Condition::Debuff:
            return std::exchange(pattern.isHindered, false) &&
                   BattleLibrary::isValidPuriMove(this, pattern.chancePercent);
        case Condition::LowHp:
            if (pattern.begun >= pattern.count || !isWeak) return false;
            ++pattern.begun;
            return randomInt(0, 99) <= pattern.chancePercent;
        case Condition::LowHpLoop:
            return isWeak && isPeriodOver(_aiTime, pattern.repeatTime * factor);
        case Condition::NormalLoop:
            return isPeriodOver(_aiTime, pattern.repeatTime * factor);
        case Condition::RandLoop:
            return isRandomTimeOver(pattern, factor);
        default:
            return false;
    }
}

bool Monster::isRandomTimeOver(AttackPattern& pattern, float factor) const {
    const float shortest = pattern.minRepeatTime * factor;
    const float longest = pattern.maxRepeatTime * factor;
    if (longest <= 0) return false;
    // A moment that passed while the monster was busy is gone.
    if (_aiTime >= pattern.nextTime + AI_INTERVAL) {
        const int spread = std::max(static_cast<int>(std::ceil(longest - shortest)), 1);
        pattern.nextTime = _aiTime + shortest + static_cast<float>(randomInt(0, spread - 1));
    }
    return _aiTime >= pattern.nextTime;
}

// --- Its steps ---

void Monster::startPattern() {
    const BattleData* battle = battleData();
    PatternStep* step = findStep();
    if (!step || !_field || !battle || !battle->isOwner()) return;
    switch (step->type) {
        case PatternStep::Type::Wait:
            step->waitUntil = _aiTime + step->waitTime;
            orderWait();
            break;
        case PatternStep::Type::MoveHome:
            orderWait();
            walkTo(_startCell, true);
            break;
        case PatternStep::Type::UseSkill:
            useSkillPattern(*step, true);
            break;
        default:
            break;
    }
}

void Monster::useSkillPattern(PatternStep& step, bool first) {
    if (step.skills.empty()) return;
    if (step.chosen < 0) step.chosen = randomInt(0, static_cast<int>(step.skills.size()) - 1);
    const PatternSkill& choice = step.skills[static_cast<size_t>(step.chosen)];
    if (selectSkill(choice.skillNo)) {
        if (first) reviseTarget();
        const std::string& targeting = _selectedSkill->getTargeting();
        if (targeting == "TARGET") castAtUnit(choice.target, first);
        if (targeting == "NON_TARGET") castAtCell(choice.target);
        if (targeting == "SELF") cast(this, {});
        if (targeting == "SELF_RANGE") castAround();
        if (targeting == "ENTIRE") castEverywhere();
    }
    if (!_isSkillMoving) step.chosen = -1;
}

bool Monster::selectSkill(int skillNo) {
    Skill* skill = getSkill(skillNo);
    const bool isUsable = skill && _curMp >= skill->getNeedMp() && BattleLibrary::isValidUseSkill(this, skill) &&
                          (skillNo != PARTY_SKILL || battleData()->getCurCharacterCnt() > 1);
    setSelectedSkill(isUsable ? skill : nullptr);
    if (!isUsable) LOG_DEBUG("Monster %d can't use skill %d", _no, skillNo);
    return isUsable;
}

void Monster::reviseTarget() {
    const bool isAgainstEnemy = BattleLibrary::isEnemy(this, _targetUnit);
    if (_selectedSkill->getTargetType() == "ENEMY") {
        if (!isAgainstEnemy) setTargetUnit(getMostAggroUnit());
    } else if (_selectedSkill->getTargetType() != "TEAM" || isAgainstEnemy) {
        setTargetUnit(this);
    }
}

Unit* Monster::findAim(const std::string& kind, int range) const {
    const std::vector<Unit*> enemies = battleData()->getAllEnemy(getId());
    if (kind.empty()) return _targetUnit;
    if (kind == "lowestAggro") return getLowestAggroUnit();
    if (kind == "distantUnitInRange") return BattleLibrary::getDistanceUnitContainRange(range, this, enemies);
    if (kind == "nearUnitInRange") return BattleLibrary::getNearUnitContainRange(range, this, enemies);

    std::vector<Unit*> living;
    std::copy_if(enemies.begin(), enemies.end(), std::back_inserter(living),
                 [](Unit* unit) { return !unit->isDead(); });
    if (living.empty()) return nullptr;
    if (kind == "randUnit") return living[static_cast<size_t>(randomInt(0, static_cast<int>(living.size()) - 1))];
    if (kind != "lowestHp") return nullptr;
    return *std::min_element(living.begin(), living.end(),
                             [](const Unit* a, const Unit* b) { return a->getCurHp() < b->getCurHp(); });
}

void Monster::cast(Unit* target, Cell cell) {
    orderWait();
    _field->getMonsterActions().monsterActionCast(this, _selectedSkill, target, cell);
}

void Monster::castAtUnit(const std::string& aimKind, bool first) {
    Unit* aim = findAim(aimKind, _selectedSkill->getRange());
    if (!aim) return;
    if (BattleLibrary::isExistTargetInCastRange(_selectedSkill->getRange(), this, aim)) {
        cast(aim, {});
    } else if (first) {
        _isSkillMoving = true;
        walkTo(BattleLibrary::getTargetCoord(battleData()->getMatrixDataList(), _cell, 1, aim->getCell(), _size),
               false);
    }
}

void Monster::castAtCell(const std::string& aimKind) {
    const int skillNo = _selectedSkill->getNo();
    const int range = _selectedSkill->getRange();
    const bool isAtTarget = aimKind.empty();
    if (!isAtTarget && !isOneOf(skillNo, THROWN_SKILLS)) return;
    Unit* aim = findAim(aimKind, skillNo == CHARGE ? range + 2 : range);
    if (!aim || !BattleLibrary::isExistTargetInCastRange(range, this, aim)) return;
    const Cell cell = isAtTarget || isOneOf(skillNo, AIMED_SKILLS)
                          ? BattleSkillLibrary::getReplaceTargetPtAsUseSkill(this, aim)
                          : aim->getCell();
    if (!cell.isNone()) cast(!isAtTarget && isOneOf(skillNo, CELL_AND_UNIT_SKILLS) ? aim : nullptr, cell);
}

// Only when it reaches somebody.
void Monster::castAround() {
    const int skillNo = _selectedSkill->getNo();
    const int range = skillNo == SKILL_LIBERTY ? BattleLibrary::getSkillRange(skillNo, _selectedSkill->getRange()) / 2
                                               : _selectedSkill->getRange();
    const std::vector<Unit*> enemies = battleData()->getAllEnemy(getId());
    const bool reaches = std::any_of(enemies.begin(), enemies.end(), [this, range](const Unit* unit) {
        return !unit->isDead() && BattleLibrary::isExistTargetInCastRange(range, this, unit);
    });
    if (reaches || skillNo == OWN_GROUND) {
        cast(nullptr, _cell);
    } else {
        setSelectedSkill(nullptr);
    }
}

void Monster::castEverywhere() {
    Cell shelter;
    if (_selectedSkill->getNo() == SKILL_SHELTER) {
        const Unit* farthest = findAim("distantUnitInRange", _selectedSkill->getRange());
        if (farthest) shelter = BattleSkillLibrary::getReplaceTargetPtAsUseSkill(this, farthest);
        if (shelter.isNone()) return;
    }
    cast(this, shelter);
}

}  // namespace game

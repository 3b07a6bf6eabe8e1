/*
 * Runs a monster's attack patterns, lists of steps that begin on a condition such as time, low
 * health or a hindrance. MonsterAi calls countTime, then continuePattern while one runs or
 * beginPattern otherwise. A pattern that begins while the monster is still moving waits on a timer
 * until it is idle. Two indices, -1 for none, say which pattern and step run; setPattern changes
 * them and reports it. A skill step picks a skill, revises the target and casts by the skill's
 * targeting, after a walk if the aim is too far.
 */
#include "battle/unit/MonsterPatterns.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "battle/rules/BuffRules.h"
#include "battle/rules/Reach.h"
#include "battle/rules/SkillAims.h"
#include "battle/rules/SkillAreas.h"
#include "battle/rules/Ways.h"
#include "battle/unit/BattleField.h"
#include "battle/unit/BattleManager.h"
#include "battle/unit/BattleReports.h"
#include "battle/unit/Hero.h"
#include "battle/unit/Monster.h"
#include "battle/unit/MonsterActions.h"
#include "engine/base/Clock.h"
#include "engine/base/Director.h"
#include "engine/base/Log.h"
#include "model/SkillNumbers.h"

namespace game {
namespace {

using Condition = AttackPattern::Condition;

constexpr const char* STANDBY_TIMER = "beginPatternWhenIdle";

Scheduler& scheduler() {
    return Director::getInstance()->getScheduler();
}

// Whether a skill may be thrown at somebody else than the monster's target.
bool isThrown(int skillNo) {
    return isOneOf(skillNo, {SKILL_RAM, SKILL_BROAD_WAVE, SKILL_WILD_SWIPE, SKILL_CALL_MINIONS, SKILL_AURA,
                             SKILL_UNSEEN_BLOW}) ||
           isOneOf(skillNo, SKILLS_ON_GROUND) || isOneOf(skillNo, SKILLS_ON_ONE_CELL) ||
           isOneOf(skillNo, SKILLS_ON_OPEN_GROUND);
}

// Of these, whether it has an aim of its own beside the unit.
bool isAimed(int skillNo) {
    return isOneOf(skillNo, {SKILL_RAM, SKILL_BROAD_WAVE, SKILL_CALL_MINIONS, SKILL_AURA});
}

// Whether it takes the unit along with the cell.
bool needsUnit(int skillNo) {
    return isOneOf(skillNo, {SKILL_CALL_MINIONS, SKILL_AURA});
}

// True at the multiples of the period, not from then on. With a period of 2.5 it holds at 2.5, 5
// and 7.5 seconds, while 2.6 leaves a remainder of 10 hundredths. A period under a hundredth never
// ends, which also keeps the remainder from dividing by zero.
bool isPeriodOver(float time, float period) {
    const int hundredths = static_cast<int>(double{period} * 100);
    return hundredths > 0 && time >= period && static_cast<int>(double{time} * 100) % hundredths == 0;
}

}  // namespace

// getPatternFactor uses the first on "NORMAL" and the second on any other difficulty.
void MonsterPatterns::readFactors(const JsonView& json) {
    read(json, "m_patternFactorN", _factorN);
    read(json, "m_patternFactorH", _factorH);
}

// --- Which one runs ---

void MonsterPatterns::setPattern(int index, int detailIndex) {
    _patternIndex = index;
    _patternDetailIndex = detailIndex;
    // A walk towards an aim belongs to the step that is being left.
    _isSkillMoving = false;
    report::updatePattern({UnitType::Monster, _monster.getNo()}, _aiTime, index, detailIndex);
}

// Null when none runs, or when another client has told of one that is not here.
PatternStep* MonsterPatterns::findStep() {
    // As an unsigned number -1 becomes huge, so the comparison with the size catches it too.
    const auto index = static_cast<size_t>(_patternIndex);
    const auto detail = static_cast<size_t>(_patternDetailIndex);
    if (index >= _patterns.size() || detail >= _patterns[index].steps.size()) return nullptr;
    return &_patterns[index].steps[detail];
}

// A busy monster must not reach checkPattern, because a check uses up a pattern's count or its
// hindrance even if nothing then starts. A walk is cut short by clearing the path, so that the
// monster becomes idle for the first step.
bool MonsterPatterns::beginPattern() {
    const bool isBusy = _monster.getState() == UnitState::Cast || _monster.getState() == UnitState::Skill;
    const int index = isBusy ? -1 : checkPattern();
    if (index >= 0) _monster.getPath().clear();
    setPattern(index, index >= 0 ? 0 : -1);
    if (index >= 0) startPatternWhenIdle();
    return index >= 0;
}

// Moves on by one step once the current one is over. Past the last step findStep gives null and
// the pattern ends with -1, -1.
void MonsterPatterns::continuePattern() {
    if (_monster.getState() != UnitState::Wait) return;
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

// A wait lasts until its time, and a step of another kind is over at once. Walking home and using
// a skill go on while there is a path left.
bool MonsterPatterns::isStepRunning(PatternStep& step) {
    if (step.type == PatternStep::Type::Wait) return _aiTime < step.waitUntil;
    if (step.type == PatternStep::Type::Other) return false;
    if (!_monster.getPath().empty()) return true;
    // The walk towards the aim is over, so the skill gets its second try. The flag is cleared
    // first and the try isn't a first one, so it can't lead to another walk. The step then ends at
    // a later check.
    if (!std::exchange(_isSkillMoving, false)) return false;
    useSkillPattern(step, false);
    return true;
}

// --- When one begins ---

void MonsterPatterns::hinder() {
    // Arms the first pattern of this kind; further ones in the list stay as they are.
    const auto pattern = std::find_if(_patterns.begin(), _patterns.end(), [](const AttackPattern& candidate) {
        return candidate.condition == Condition::Debuff;
    });
    if (pattern != _patterns.end()) pattern->isHindered = true;
}

// The names match HINDRANCES in MonsterBuffs. They are asked for again because the buff may have
// ended since it armed the pattern.
bool MonsterPatterns::isHindered() const {
    return _monster.hasBuff("bind") || _monster.hasBuff("trap") || _monster.hasBuff("moveSpdDown");
}

// The order of the list is the order of precedence. Patterns behind the first one due aren't
// checked, so they keep their counts and hindrances.
int MonsterPatterns::checkPattern() {
    const float factor = getPatternFactor();
    for (size_t i = 0; i < _patterns.size(); ++i)
        if (isPatternDue(_patterns[i], factor)) return static_cast<int>(i);
    return -1;
}

// The more there are against it, the faster it is.
float MonsterPatterns::getPatternFactor() const {
    const BattleData* battle = battleData();
    const float factor = battle->getDifficulty() == "NORMAL" ? _factorN : _factorH;
    const size_t count = battle->getAllHeroes().size();
    // Each hero beyond the first takes off 0.5, down to 1. A factor of 3 becomes 1.5 against four
    // heroes and 1 against six. A single hero leaves it as it was.
    return count > 1 ? std::max(factor - static_cast<float>(count - 1) * 0.5f, 1.0f) : factor;
}

// Checking has effects: it counts a start, clears a hindrance or plans the next random moment. So
// ask once per thought, and when a start is possible.
bool MonsterPatterns::isPatternDue(AttackPattern& pattern, float factor) const {
    // With a maximum of 2000 and 30 percent, the monster is weak from 600 downwards.
    const bool isWeak = _monster.getHp() <= _monster.getMaxHp() / 100 * pattern.hpPercent;
    switch (pattern.condition) {
        case Condition::Timeout:
            if (pattern.begun >= pattern.count || _aiTime < pattern.limitTime) return false;
            ++pattern.begun;
            return true;
        case Condition::Debuff:
            // The hindrance is used up before the other tests, so a failed roll isn't repeated
            // until a new buff arms it.
            return std::exchange(pattern.isHindered, false) && isHindered() && randomInt(0, 99) < pattern.chancePercent;
        case Condition::LowHp:
            if (pattern.begun >= pattern.count || !isWeak) return false;
            // Counted before the roll, so a failed roll uses up one of the starts as well.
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

// Plans a moment ahead and is true once it has come. With 5 and 8 seconds and a factor of 1, the
// spread is 3 and the next moment lies 5, 6 or 7 seconds away. A longest time of 0 turns the
// pattern off.
bool MonsterPatterns::isRandomTimeOver(AttackPattern& pattern, float factor) const {
    const float shortest = pattern.minRepeatTime * factor;
    const float longest = pattern.maxRepeatTime * factor;
    if (longest <= 0) return false;
    // A moment that passed while the monster was busy is gone.
    if (_aiTime >= pattern.nextTime + AI_INTERVAL) {
        // At least 1, so that equal times still give randomInt a valid range.
        const int spread = std::max(static_cast<int>(std::ceil(longest - shortest)), 1);
        pattern.nextTime = _aiTime + shortest + static_cast<float>(randomInt(0, spread - 1));
    }
    return _aiTime >= pattern.nextTime;
}

void MonsterPatterns::startPatternWhenIdle() {
    if (_monster.getState() == UnitState::Wait) {
        startPattern();
        return;
    }
    // Looks again every hundredth of a second, much like a short wait. Meanwhile isPending keeps
    // MonsterAi from deciding anything else.
    scheduler().schedule(&_monster, STANDBY_TIMER, {.interval = 0.01f}, [this](float) {
        if (_monster.getState() != UnitState::Wait) return;
        // The timer repeats, so it has to be stopped before the step starts, or the step would
        // start again.
        cancelPending();
        startPattern();
    });
}

bool MonsterPatterns::isPending() const {
    return scheduler().isScheduled(&_monster, STANDBY_TIMER);
}

void MonsterPatterns::cancelPending() {
    scheduler().unschedule(&_monster, STANDBY_TIMER);
}

// --- Its steps ---

void MonsterPatterns::startPattern() {
    const BattleData* battle = battleData();
    PatternStep* step = findStep();
    // Steps are carried out by the owner's client alone. The step is looked up afresh, since a
    // timer may have delayed the call.
    if (!step || !_monster.getField() || !battle || !battle->isOwner()) return;
    switch (step->type) {
        case PatternStep::Type::Wait:
            // An end on the pattern clock: a wait of 3 seconds begun at 12 ends at 15.
            step->waitUntil = _aiTime + step->waitTime;
            wait();
            break;
        case PatternStep::Type::MoveHome:
            wait();
            _monster.walkTo(_monster.getStartCell(), true);
            break;
        case PatternStep::Type::UseSkill:
            useSkillPattern(*step, true);
            break;
        default:
            break;
    }
}

void MonsterPatterns::useSkillPattern(PatternStep& step, bool first) {
    if (step.skills.empty()) return;
    // Drawn once and kept during the walk to the aim, so that the second try uses the same skill.
    if (step.chosen < 0) step.chosen = randomInt(0, static_cast<int>(step.skills.size()) - 1);
    const PatternSkill& choice = step.skills[static_cast<size_t>(step.chosen)];
    if (Skill* skill = selectSkill(choice.skillNo)) {
        if (first) reviseTarget(*skill);
        const std::string& targeting = skill->getTargeting();
        if (targeting == "TARGET") castAtUnit(skill, choice.target, first);
        if (targeting == "NON_TARGET") castAtCell(skill, choice.target);
        if (targeting == "SELF") cast(skill, &_monster, {});
        if (targeting == "SELF_RANGE") castAround(skill);
        if (targeting == "ENTIRE") castEverywhere(skill);
    }
    // Without a walk under way the choice is spent, also when the skill couldn't be used, and the
    // next time draws anew.
    if (!_isSkillMoving) step.chosen = -1;
}

// Null when the monster can't use it now.
Skill* MonsterPatterns::selectSkill(int skillNo) {
    Skill* skill = _monster.getSkill(skillNo);
    // Besides mana and the general rules, wrath needs more than one player in the battle.
    const bool isUsable = skill && _monster.getMp() >= skill->getManaCost() && canUseSkill(&_monster, skill) &&
                          (skillNo != SKILL_WRATH || battleData()->countPlayers() > 1);
    if (!isUsable) {
        LOG_DEBUG("Monster %d can't use skill %d", _monster.getNo(), skillNo);
        skill = nullptr;
    }
    // Null clears the earlier selection. The selection has to be made before aimSelectedSkill is
    // asked for a cell.
    _monster.setSelectedSkill(skill);
    return skill;
}

// A skill against enemies keeps an enemy as target or else takes the most hated one, which may be
// nobody. A "TEAM" skill keeps a target that is no enemy. In the other cases the monster turns to
// itself.
void MonsterPatterns::reviseTarget(const Skill& skill) {
    const bool isAgainstEnemy = isEnemy(&_monster, _monster.getTarget());
    if (skill.getTargetType() == "ENEMY") {
        if (!isAgainstEnemy) _monster.setTarget(_monster.findMostHated());
    } else if (skill.getTargetType() != "TEAM" || isAgainstEnemy) {
        _monster.setTarget(&_monster);
    }
}

// An empty kind means the current target, and an unknown one gives null, so that nothing is cast.
// The range matters for the farthest and the nearest unit alone.
Unit* MonsterPatterns::findAim(const std::string& kind, int range) const {
    const std::vector<Unit*> enemies = battleData()->getEnemiesOf(_monster.getId());
    if (kind.empty()) return _monster.getTarget();
    if (kind == "lowestAggro") return _monster.getAggro().findLeastHated(_monster.getCell(), _monster.getSight());
    if (kind == "distantUnitInRange") return findFarthest(range, &_monster, enemies);
    if (kind == "nearUnitInRange") return findNearest(range, &_monster, enemies);

    std::vector<Unit*> living;
    std::copy_if(enemies.begin(), enemies.end(), std::back_inserter(living),
                 [](Unit* unit) { return !unit->isDead(); });
    // The random choice and the smallest element below both need at least one unit.
    if (living.empty()) return nullptr;
    if (kind == "randUnit") return living[static_cast<size_t>(randomInt(0, static_cast<int>(living.size()) - 1))];
    if (kind != "lowestHp") return nullptr;
    return *std::min_element(living.begin(), living.end(),
                             [](const Unit* a, const Unit* b) { return a->getHp() < b->getHp(); });
}

void MonsterPatterns::wait() {
    _monster.getField()->getMonsterActions().wait(&_monster);
}

void MonsterPatterns::cast(Skill* skill, Unit* target, Cell cell) {
    wait();
    _monster.getField()->getMonsterActions().cast(&_monster, skill, target, cell);
}

// Out of range on the first try, it walks up to the aim and leaves the cast to isStepRunning. On
// the second try an aim that has got away again is let go.
void MonsterPatterns::castAtUnit(Skill* skill, const std::string& aimKind, bool first) {
    Unit* aim = findAim(aimKind, skill->getRange());
    if (!aim) return;
    if (isInRange(skill->getRange(), &_monster, aim)) {
        cast(skill, aim, {});
    } else if (first) {
        _isSkillMoving = true;
        _monster.walkTo(
            findApproach(battleData()->getGrid(), _monster.getCell(), 1, aim->getCell(), _monster.getSize()), false);
    }
}

void MonsterPatterns::castAtCell(Skill* skill, const std::string& aimKind) {
    const int skillNo = skill->getNo();
    const int range = skill->getRange();
    const bool isAtTarget = aimKind.empty();
    // A skill that can't be thrown is left out when the pattern names somebody other than the
    // target.
    if (!isAtTarget && !isThrown(skillNo)) return;
    Unit* aim = findAim(aimKind, skillNo == SKILL_RAM ? range + 2 : range);
    if (!aim || !isInRange(range, &_monster, aim)) return;
    // The monster's target and skills with an aim of their own go through the aiming rules. Other
    // thrown skills land on the cell where the unit stands.
    const Cell cell =
        isAtTarget || isAimed(skillNo) ? aimSelectedSkill(battleData()->getGrid(), _monster, aim) : aim->getCell();
    // Skills on cells go without a unit, save the thrown ones that need it. Without a cell nothing
    // is cast.
    if (!cell.isNone()) cast(skill, !isAtTarget && needsUnit(skillNo) ? aim : nullptr, cell);
}

// Only when it reaches somebody.
void MonsterPatterns::castAround(Skill* skill) {
    const int skillNo = skill->getNo();
    const int range = skillNo == SKILL_UNLEASHED_POWER ? getLibertyRange(*skill) : skill->getRange();
    const std::vector<Unit*> enemies = battleData()->getEnemiesOf(_monster.getId());
    const bool reaches = std::any_of(enemies.begin(), enemies.end(), [this, range](const Unit* unit) {
        return !unit->isDead() && isInRange(range, &_monster, unit);
    });
    // The five spots are cast even with no enemy in range. For other skills the selection is taken
    // back.
    if (reaches || skillNo == SKILL_FIVE_SPOTS) {
        cast(skill, nullptr, _monster.getCell());
    } else {
        _monster.setSelectedSkill(nullptr);
    }
}

// The rain of fire needs a cell aimed at the farthest enemy in range and isn't cast without one.
// Other skills go out with the cell left at its default.
void MonsterPatterns::castEverywhere(Skill* skill) {
    Cell shelter;
    if (skill->getNo() == SKILL_RAIN_OF_FIRE) {
        const Unit* farthest = findAim("distantUnitInRange", skill->getRange());
        if (farthest) shelter = aimSelectedSkill(battleData()->getGrid(), _monster, farthest);
        if (shelter.isNone()) return;
    }
    cast(skill, &_monster, shelter);
}

}  // namespace game

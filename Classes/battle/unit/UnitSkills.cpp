// The motion of a skill, and what flies out of it.

#include "battle/rules/BattleLibrary.h"
#include "battle/unit/BattleField.h"
#include "battle/unit/SkillEffect.h"
#include "battle/unit/Unit.h"
#include "battle/unit/UnitEffects.h"
#include "core/DataManager.h"
#include "engine/action/Action.h"
#include "model/SkillNumbers.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr int SKILL_VOLLEY = 31;

constexpr int DUST_EFFECT = 69;
constexpr float CHARGE_STEP_SECONDS = 0.1f;
constexpr float VOLLEY_INTERVAL = 0.1f;
constexpr float FIREBALL_INTERVAL = 0.2f;

}  // namespace

// Stores the aim first, because the later steps read it from _aim instead of getting it passed. A
// charge then runs from cell to cell and reports when it ends. Other skills play a motion, start
// their effects at its impact frame and report when its time is over.
void Unit::actionSkill(Skill* skill, Unit* target, Cell cell, const std::vector<Unit*>& units) {
    castCancel();
    _aim = {skill, target, cell};
    beginAction(kUnitState::Skill, _aim.getCell());
    if (skill->isCharge()) {
        beginCharge();
        return;
    }
    const float seconds = playSkillMotion(*skill);
    onSkillBegan(*skill);
    // The impact frame as a share of the whole motion: if it is half of FRAMES, a motion of 0.8
    // seconds strikes after 0.4.
    startSkillEffects(seconds * static_cast<float>(skill->getImpactFrame()) / FRAMES, units);
    callAfter(seconds, [this] { actionResultSkill(); });
}

// Gives the seconds that the skill takes.
float Unit::playSkillMotion(const Skill& skill) {
    // Motions other than 0 to 2 play nothing and pass a motion speed of 0, but the seconds are
    // still returned, so the effects and the report keep their timing.
    const int motion = skill.getAnimationNo();
    const bool hasMotion = motion >= 0 && motion <= 2;
    const float seconds =
        BattleLibrary::getCastSpd(getCastSpeed(), hasMotion ? skill.getMotionSpd() : 0, getBuffList());
    if (motion == 0) animationForNormalAttack(seconds);
    // A skill may repeat its motion within the same time: 3 motions in 1.2 seconds get 0.4 each.
    // The lower bound of 1 prevents a division by zero.
    const float single = seconds / static_cast<float>(std::max(getMotionCount(skill), 1));
    if (motion == 1) animationForSkill1(single);
    if (motion == 2) animationForSkill2(single);
    return seconds;
}

// The units are read during this call only, so the list needn't outlive it. The plain case waits
// with a callback, which reads _aim when it fires.
void Unit::startSkillEffects(float impact, const std::vector<Unit*>& units) {
    const int no = _aim.skill->getNo();
    // With an impact at 0.4 seconds and an interval of 0.1, the third effect starts at 0.6.
    const auto after = [impact](size_t i, float interval) { return impact + static_cast<float>(i) * interval; };
    if (no == SKILL_VOLLEY) {
        // One report is enough.
        const auto count = static_cast<size_t>(std::clamp(_aim.skill->getRepeatCnt(), 1, 20));
        // The count is at least 1, so there is a first effect to carry the report.
        for (size_t i = 0; i < count; ++i) addSkillEffect(_aim.target, after(i, VOLLEY_INTERVAL), i == 0);
    } else if (no == SKILL_FIREBALL && BattleLibrary::isMagicUpgradeOfFireball(this)) {
        // Unlike in the volley, both fireballs report.
        for (size_t i = 0; i < 2; ++i) addSkillEffect(_aim.target, after(i, FIREBALL_INTERVAL), true);
    } else if (no == SKILL_LIBERTY) {
        // One effect for each unit in the list, one after another, all starting from the cell
        // where this unit stands now.
        const Vec2 start = getPositionAtIndex(_cell);
        for (size_t i = 0; i < units.size(); ++i) addSkillEffect(units[i], after(i, VOLLEY_INTERVAL), true, &start);
    } else {
        callAfter(impact, [this] { actionSkillEffect(); });
    }
}

void Unit::actionSkillEffect() {
    addSkillEffect(_aim.target, 0, true);
}

void Unit::addSkillEffect(Unit* target, float delay, bool reports, const Vec2* start) {
    if (!_field) return;
    auto* effect = SkillEffect::create();
    // The delegate is what makes an effect report to the battlefield; without it the effect is
    // just shown.
    if (reports) effect->setDelegate(_field);
    effect->setSkill(_aim.skill);
    effect->setUnit(this);
    effect->setTargetUnit(target);
    effect->setTargetPt(_aim.cell);
    _field->getBgMapLayer()->addChild(effect, Z_FLYING);
    // Comes last, once the effect knows its skill, units and aim and hangs on the map.
    effect->startAnimation(delay, start);
}

void Unit::actionResultSkill() {
    if (!_field) return;
    keepForFrame();
    // Keeps the skill alive while it is reported, even if _aim is given another one meanwhile.
    const RefPtr<Skill> skill = _aim.skill;
    reportSkill(skill);
}

// --- Charges: straight ahead, cell by cell, until the aim or something in the way ---

void Unit::beginCharge() {
    // The cell is taken from the aim before the target is dropped. From here on the charge heads
    // for a fixed cell, wherever the target goes.
    _aim.cell = _aim.getCell();
    _aim.target = nullptr;
    // At least 1, since each step divides by it.
    _chargeDistance = std::max(distanceInTenths(_cell, _aim.cell), 1);
    playEffectSound(DUST_EFFECT, _cell);
    actionSkillToCharge();
}

// Makes one step and has itself called again on arrival, until endCharge() takes over.
void Unit::actionSkillToCharge() {
    const Direction direction = getDirection();
    if (_bodySprite && _bodySprite->getRunningActionsCount() == 0) animationForWait();
    const Cell next = _cell + STEPS[static_cast<size_t>(direction)];
    const int distance = distanceInTenths(_cell, _aim.cell);
    // An aim beside its way is passed by, never chased to the map's edge.
    const bool isThere = distanceInTenths(next, _aim.cell) >= distance;
    if (isThere || !BattleLibrary::isValidCharge(getId(), getHalfSize(), _cell, direction)) {
        endCharge();
        return;
    }
    // Steps get quicker towards the aim: the first takes 0.1 seconds, one at half the distance
    // 0.05.
    const float share = static_cast<float>(distance) / static_cast<float>(_chargeDistance);
    // Has to come before _cell changes, so that the dust lies on the cell being left.
    leaveDust();
    _cell = next;
    goTo(_cell, share * CHARGE_STEP_SECONDS, [this] { actionSkillToCharge(); });
}

// Bumps into what is before it, and strikes there.
void Unit::endCharge() {
    const Cell step = STEPS[static_cast<size_t>(getDirection())];
    const Vec2 here = getPositionAtIndex(_cell);
    const Vec2 ahead = getPositionAtIndex(_cell + step);
    // The first cell beyond the body: with a half size of 0 the next one, with 1 the one after it.
    _aim.cell = _cell + step * (getHalfSize() + 1);
    // Lunges most of the way to the next cell and back. The result follows after 0.15 seconds,
    // while the strike's effect below starts at once.
    _root->runAction(action::sequence({action::moveTo(0.05f, here + (ahead - here) * 0.8f), action::moveTo(0.1f, here),
                                       action::call([this] { actionResultSkill(); })}));
    actionSkillEffect();
}

void Unit::leaveDust() {
    Sprite* dust = _field ? makeEffectOn(this, DataManager::getInstance()->getEffect(DUST_EFFECT)) : nullptr;
    if (!dust) return;
    addAt(_field->getBgMapLayer(), dust, getPositionAtIndex(_cell), ANCHOR_CENTER,
          _field->getDepth(_root->getPositionY()));
}

}  // namespace game

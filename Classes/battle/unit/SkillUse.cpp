/*
 * Carries out a skill that its unit has begun. An ordinary skill plays its motion, sends out its
 * effects at the impact frame and ends with the motion; a charge moves the unit cell by cell
 * through chargeOn until endCharge strikes. Both end in Unit::endSkill. Skill, target and cell are
 * kept as members because delayed callbacks read them when they run, not when they are set up.
 * Those callbacks hang on the unit's root, so the unit's next action, which stops the root, also
 * cancels them.
 */
#include "battle/unit/SkillUse.h"

#include <algorithm>

#include "battle/model/CellPlaces.h"
#include "battle/rules/SkillAreas.h"
#include "battle/rules/Speeds.h"
#include "battle/unit/BattleData.h"
#include "battle/unit/BattleField.h"
#include "battle/unit/BattleManager.h"
#include "battle/unit/Hero.h"
#include "battle/unit/SkillEffect.h"
#include "battle/unit/Unit.h"
#include "battle/unit/UnitEffects.h"
#include "engine/action/Action.h"
#include "lib/Geometry.h"
#include "model/EffectNumbers.h"
#include "model/GameData.h"
#include "model/Job.h"
#include "model/SkillNumbers.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr float CHARGE_STEP_SECONDS = 0.1f;
constexpr float VOLLEY_INTERVAL = 0.1f;
constexpr float FIREBALL_INTERVAL = 0.2f;

// Asks for a hero of the wizard's job under a "magicUpgrade" buff that lists the fireball; a
// monster or a hero without a job throws one.
bool throwsTwoFireballs(const Unit& unit) {
    constexpr int WIZARD = 2;
    const auto* hero = dynamic_cast<const Hero*>(&unit);
    if (!hero || !hero->getJob() || hero->getJob()->getNo() != WIZARD) return false;
    const BuffList& buffs = unit.getBuffList();
    return std::any_of(buffs.begin(), buffs.end(), [](const auto& buff) {
        const auto& skills = buff->upgradedSkills;
        return buff->is("magicUpgrade") && std::find(skills.begin(), skills.end(), SKILL_FIREBALL) != skills.end();
    });
}

}  // namespace

SkillUse::SkillUse(Unit& unit) : _unit(unit) {}
SkillUse::~SkillUse() = default;

void SkillUse::begin(Skill* skill, Unit* target, Cell cell, const std::vector<Unit*>& units) {
    _skill = skill;
    _target = target;
    _cell = cell;
    if (skill->isCharge()) {
        beginCharge();
        return;
    }
    const float seconds = playSkillMotion();
    _unit.onSkillBegan(*skill);
    // The impact is the frame's share of the motion: a frame at half of FRAMES in a motion of 1 s
    // sends the effects out after 0.5 s.
    startSkillEffects(seconds * static_cast<float>(skill->getImpactFrame()) / Unit::FRAMES, units);
    _unit.callAfter(seconds, [this] { _unit.endSkill(_skill); });
}

// A callback that is still waiting would now find no skill; Unit::endSkill returns before using
// it, since the unit has given up its field by then.
void SkillUse::leaveBattle() {
    _skill = nullptr;
    _target = nullptr;
}

// Gives the seconds that the skill takes.
float SkillUse::playSkillMotion() const {
    const int motion = _skill->getAnimationNo();
    // Motions other than 0 to 2 play nothing here, and the time of the cast is then reckoned with
    // 0.
    const float motionSpeed = motion >= 0 && motion <= 2 ? _skill->getMotionSeconds() : 0;
    const float seconds = secondsOfCast(_unit.getCastSpeed(), motionSpeed, _unit.getBuffList());
    if (motion == 0) _unit.play(Unit::NORMAL_ATTACK, seconds);
    // A skill with 3 motions in 1.2 s gets 0.4 s for each. At least one is counted, to avoid
    // dividing by zero.
    const float single = seconds / static_cast<float>(std::max(_unit.getMotionCount(*_skill), 1));
    if (motion == 1) _unit.play(Unit::SKILL1, single);
    if (motion == 2) _unit.play(Unit::SKILL2, single);
    return seconds;
}

void SkillUse::startSkillEffects(float impact, const std::vector<Unit*>& units) {
    const int no = _skill->getNo();
    // With an impact at 0.3 s, the third shot of a volley (i = 2) leaves at 0.3 + 2 * 0.1 = 0.5 s.
    const auto after = [impact](size_t i, float interval) { return impact + static_cast<float>(i) * interval; };
    if (no == SKILL_RAPID_FIRE) {
        // One report is enough.
        const auto count = static_cast<size_t>(std::clamp(_skill->getRepeatCount(), 1, 20));
        for (size_t i = 0; i < count; ++i) addSkillEffect(_target, after(i, VOLLEY_INTERVAL), i == 0);
    } else if (no == SKILL_FIREBALL && throwsTwoFireballs(_unit)) {
        // Unlike the shots of a volley, both fireballs report, so each is resolved for itself.
        for (size_t i = 0; i < 2; ++i) addSkillEffect(_target, after(i, FIREBALL_INTERVAL), true);
    } else if (no == SKILL_UNLEASHED_POWER) {
        // One effect for each unit, all from the user's cell; with no units nothing is sent out.
        // The pointer to this local is read only while startAnimation runs.
        const Vec2 start = positionOf(_unit.getCell());
        for (size_t i = 0; i < units.size(); ++i) addSkillEffect(units[i], after(i, VOLLEY_INTERVAL), true, &start);
    } else {
        // This one waits on the unit itself, so stopping the unit before the impact prevents it.
        // The effects above are on the map already and wait there by themselves.
        _unit.callAfter(impact, [this] { addSkillEffect(_target, 0, true); });
    }
}

// Only an effect that reports gets the field, by which SkillEffect::endAnimation knows that it is
// to resolve the skill. All is set before startAnimation, which reads it.
void SkillUse::addSkillEffect(Unit* target, float delay, bool reports, const Vec2* start) {
    BattleField* field = _unit.getField();
    if (!field) return;
    auto* effect = SkillEffect::create();
    if (reports) effect->setField(field);
    effect->setSkill(_skill);
    effect->setUnit(&_unit);
    effect->setTarget(target);
    effect->setTargetCell(_cell);
    field->getMap()->addChild(effect, Z_FLYING);
    effect->startAnimation(delay, start);
}

// --- Charges: straight ahead, cell by cell, until the aim or something in the way ---

void SkillUse::beginCharge() {
    // The aim is fixed where the target stands now: whoever steps aside isn't followed, and the
    // strike at the end goes to a cell.
    if (_target) _cell = _target->getCell();
    _target = nullptr;
    // At least 1, because chargeOn divides by it and the aim may be the unit's own cell.
    _chargeDistance = std::max(distanceInTenths(_unit.getCell(), _cell), 1);
    playEffectSound(EFFECT_DUST, _unit.getCell());
    chargeOn();
}

// Takes one cell, then is called again by goTo when the unit has arrived. On the aim itself the
// distance is 0 and the next cell can't be nearer, so the charge ends there too.
void SkillUse::chargeOn() {
    const Direction direction = _unit.getDirection();
    const Cell here = _unit.getCell();
    if (_unit.getBody() && _unit.getBody()->getRunningActionsCount() == 0) _unit.play(Unit::WAIT);
    const Cell next = here + STEPS[static_cast<size_t>(direction)];
    const int distance = distanceInTenths(here, _cell);
    // An aim beside its way is passed by, never chased to the map's edge.
    const bool isThere = distanceInTenths(next, _cell) >= distance;
    const BattleData* battle = battleData();
    if (isThere || !battle || !canCharge(*battle, _unit.getId(), _unit.getHalfSize(), here, direction)) {
        endCharge();
        return;
    }
    // The steps get quicker towards the aim: the first takes the full 0.1 s, one at half the
    // distance 0.05 s.
    const float share = static_cast<float>(distance) / static_cast<float>(_chargeDistance);
    // Before the cell changes, since the dust stays at the cell that is being left.
    leaveDust();
    _unit.setCell(next);
    _unit.goTo(next, share * CHARGE_STEP_SECONDS, [this] { chargeOn(); });
}

// Bumps into what is before it, and strikes there.
void SkillUse::endCharge() {
    const Cell step = STEPS[static_cast<size_t>(_unit.getDirection())];
    const Vec2 here = positionOf(_unit.getCell());
    const Vec2 ahead = positionOf(_unit.getCell() + step);
    // The first cell beyond the body: one ahead for a half size of 0, two ahead for 1.
    _cell = _unit.getCell() + step * (_unit.getHalfSize() + 1);
    // Four fifths of the way into the next cell and back again, so the skill ends after 0.15 s.
    // The cell of the unit doesn't change.
    _unit.getRoot()->runAction(
        action::sequence({action::moveTo(0.05f, here + (ahead - here) * 0.8f), action::moveTo(0.1f, here),
                          action::call([this] { _unit.endSkill(_skill); })}));
    addSkillEffect(_target, 0, true);
}

void SkillUse::leaveDust() const {
    BattleField* field = _unit.getField();
    Sprite* dust = field ? makeEffectOn(&_unit, gameData().findEffect(EFFECT_DUST)) : nullptr;
    if (!dust) return;
    addAt(field->getMap(), dust, positionOf(_unit.getCell()), ANCHOR_CENTER,
          field->getDepth(_unit.getRoot()->getPositionY()));
}

}  // namespace game

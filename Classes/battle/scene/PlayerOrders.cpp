/*
 * Turns touches, panel choices and skill buttons into orders for the player's own hero, and picks
 * the next action whenever a step, a swing or a skill has ended. The order mode shared through
 * BattleData steers it: Normal touches walk or attack, Aiming touches look for the target of the
 * chosen skill, and Casting lasts while a cast runs. A target out of reach is kept on the hero
 * while it walks, so the callbacks after each step can strike or cast once it is near enough. The
 * flag for walking to use a skill tells these two cases apart.
 */
#include "battle/scene/PlayerOrders.h"

#include "battle/hud/Refusal.h"
#include "battle/model/CellPlaces.h"
#include "battle/rules/BuffRules.h"
#include "battle/rules/Reach.h"
#include "battle/rules/SkillAims.h"
#include "battle/rules/Ways.h"
#include "battle/scene/BattleEnd.h"
#include "battle/scene/BattleHud.h"
#include "battle/scene/BattleLayer.h"
#include "battle/unit/BattleReports.h"
#include "core/Texts.h"
#include "engine/base/Log.h"
#include "model/Item.h"
#include "model/SkillNumbers.h"

namespace game {
namespace {

// The timer that waits until a skill can be begun.
constexpr const char* SKILL_CONFIRM = "confirmSkill";

// These go where the caster looks, as far as they reach.
bool isAimedAhead(int skillNo) {
    return isOneOf(skillNo, {SKILL_CHARGE, SKILL_WAVE_BREAKER});
}

// These are no attacks: nobody fights on after them.
bool isForMovingAway(int skillNo) {
    return isOneOf(skillNo, {SKILL_LIGHTNING_STEP, SKILL_LEAP});
}

// Whether a skill takes that cell of those in its reach.
bool acceptsCell(const Battleground& ground, const Hero& caster, int skillNo, Cell cell) {
    const AimedCells accepted = findCellRule(skillNo).accepted;
    if (accepted == AimedCells::Any) return true;
    if (accepted == AimedCells::OtherFree && cell == caster.getCell()) return false;
    return !ground.isTaken(cell) && ground.getGrid().isFree(cell);
}

// "ALL" takes units of either side, fallen ones too. "TEAM" takes whoever is no enemy, also when
// fallen, while "ENEMY" insists on a living one.
bool acceptsUnit(const Hero& caster, const std::string& targetType, const Unit* unit) {
    if (!unit) return false;
    if (targetType == "ALL") return true;
    if (!isEnemy(&caster, unit)) return targetType == "TEAM";
    return targetType == "ENEMY" && !unit->isDead();
}

// What the player is asked for once a skill is chosen.
std::string getAimText(const Skill& skill) {
    constexpr std::pair<std::string_view, const char*> TARGETS[] = {
        {"ENEMY", "0607"}, {"TEAM", "0608"}, {"ALL", "0609"}};
    if (skill.getTargeting() == "NON_TARGET") return text("0606");
    if (skill.getTargeting() != "TARGET") return {};
    for (const auto& [type, key] : TARGETS)
        if (type == skill.getTargetType()) return text(key);
    return " Error!!!!";
}

bool isFoe(const Unit& unit, const Unit* other) {
    return isEnemy(&unit, other) && !other->isDead();
}

// Whether the hero has come within reach of the enemy that it follows: both may have walked.
bool hasCaughtUp(const Hero& me) {
    const Unit* target = me.getTarget();
    if (!isFoe(me, target)) return false;
    // On the way to cast, the reach of the chosen skill counts instead of that of a blow, so the
    // hero may stop earlier or later than for an attack.
    const Skill* skill = me.isWalkingToUseSkill() ? me.getSelectedSkill() : nullptr;
    return isInRange(skill ? skill->getRange() : me.getAttackRange(), &me, target);
}

}  // namespace

Hero& PlayerOrders::me() const {
    return *_battle.getMyHero();
}

bool PlayerOrders::isAiming() const {
    return _battle.getOrderMode() == OrderMode::Aiming;
}

// --- Walking and attacking ---

void PlayerOrders::touch(Vec2 point) {
    // This comes before the check below, so even a touch that the hero can't obey gives up the
    // walk towards a cast.
    me().setWalkingToUseSkill(false);
    if (!me().isOnItsFeet() || !canTakeOrders(&me())) return;
    me().endAi();
    // The same touch goes on as an order.
    if (_battle.getOrderMode() == OrderMode::Casting) _layer.getHeroActions().cancelCast(&me());
    if (isAiming())
        touchForSkill(point);
    else
        touchFreely(point, nullptr);
}

// While a skill is aimed, a unit that it doesn't take only ends the aiming. That differs from a
// touch on the stage, which then goes on as a free order.
void PlayerOrders::choose(Unit* unit) {
    if (!isAiming()) {
        touchFreely({}, unit);
        return;
    }
    const Skill* skill = me().getSelectedSkill();
    if (skill && skill->getTargeting() == "TARGET" && acceptsUnit(me(), skill->getTargetType(), unit))
        aimSkillAtUnit(unit);
    else
        endAiming();
}

// A unit that was chosen on a panel goes before the point.
void PlayerOrders::touchFreely(Vec2 point, Unit* unit) {
    endAiming();
    Unit* target = unit ? unit : _battle.getTouchedUnit(point);
    if (target && !me().isInOtherDimension()) {
        if (isEnemy(&me(), target)) {
            attack(target);
        } else {
            // A friend is only marked as the target. The hero stops following its path and breaks
            // off its blows, but doesn't approach.
            me().setTarget(target);
            me().setPath({});
            if (me().getState() == UnitState::NormalAttack) me().wait();
        }
        _layer.getHud().makeTargetBox(target);
        return;
    }
    // Who was chosen on a panel stands nowhere.
    const Cell cell = unit ? Cell() : touchedCell(_layer.getMap()->convertToNodeSpace(point));
    if (cell.isNone()) return;
    me().endConcentration();
    // Without a target, onStepEnded finds nobody to catch up with and follows the path to its end.
    me().setTarget(nullptr);
    _layer.getHeroActions().sendHero(cell, me().getSlotNo(), false);
}

void PlayerOrders::attack(Unit* unit) {
    if (!me().isOnItsFeet() || unit->isDead()) return;
    me().startAi();
    me().setTarget(unit);
    if (isInAttackRange(&me(), unit)) {
        // A walk ends with its step; a swing is followed by one at the new target.
        if (me().getState() == UnitState::Walk) me().setPath({});
        // In other states nothing begins here. The target is set already, so onStepEnded or
        // onSwingEnded takes it up when the running action is over.
        if (me().getState() == UnitState::Wait) _layer.getHeroActions().attack(&me(), me().isNextBlowSpecial());
        return;
    }
    // The target stays set during the walk, which lets onStepEnded strike as soon as the enemy is
    // in reach, even before the goal. Where no place is found, only the path is emptied.
    const Cell goal = findPlaceToStrike(_battle.getGrid(), me(), *unit, false);
    if (goal.isNone())
        me().setPath({});
    else
        _layer.getHeroActions().sendHero(goal, me().getSlotNo(), true);
}

// --- Skills and items ---

void PlayerOrders::useSkill(Skill* skill) {
    me().setWalkingToUseSkill(false);
    const bool isCasting =
        _battle.getOrderMode() == OrderMode::Casting || me().getState() == UnitState::Cast || me().isCasting();
    if (skill->getLevel() < 1 || isCasting) return;
    if (me().getMp() < skill->getManaCost()) {
        showBattleRefusal("0605");
        return;
    }
    if (!canUseSkill(&me(), skill)) {
        showBattleRefusal("0613");
        return;
    }
    // With the path emptied, a step under way isn't followed by the rest of the walk, which gives
    // confirmSkill the chance to find the hero waiting.
    me().setPath({});
    me().getCastBoard().clear();
    me().endConcentration();
    me().setSelectedSkill(skill);
    me().endAi();
    confirmSkill();
}

void PlayerOrders::useItem(const Item* item) const {
    me().setWalkingToUseSkill(false);
    if (canUseItem(&me()))
        report::useQuickSlot(me().getId(), item->getSlotNo(), item->getCount());
    else
        showBattleRefusal("0612");
}

void PlayerOrders::confirmSkill() {
    // A skill can begin only out of waiting or a swing. Until then a timer calls this method
    // again; the check for a running timer keeps repeated calls from setting up a second one.
    if (me().getState() != UnitState::Wait && me().getState() != UnitState::NormalAttack) {
        if (!_layer.isScheduled(SKILL_CONFIRM)) _layer.schedule(SKILL_CONFIRM, 0, [this](float) { confirmSkill(); });
        return;
    }
    _layer.unschedule(SKILL_CONFIRM);
    const RefPtr<Skill> skill = me().getSelectedSkill();
    if (!skill || skill->getLevel() <= 0) return;

    if (skill->getTargeting() == "SELF") {
        castAtTarget(&me(), {});
    } else if (skill->getTargeting() == "SELF_RANGE") {
        castAtTarget(&me(), me().getCell());
    } else if (isAimedAhead(skill->getNo())) {
        forgetTarget();
        // The remainder keeps the direction within the table of steps. The cell is counted from
        // the hero's centre, so its half size is added: range 3 and half size 1 aim 4 steps ahead.
        const Cell step = STEPS[static_cast<size_t>(me().getDirection()) % STEPS.size()];
        castAtTarget(nullptr, me().getCell() + step * (skill->getRange() + me().getHalfSize()));
    } else {
        _battle.setOrderMode(OrderMode::Aiming);
        // The condition holds its own reference to the battle, so it can be asked independently of
        // this object's lifetime.
        askBelow(COLOR_YELLOW, skill->getName(), getAimText(*skill),
                 [battle = RefPtr<BattleData>(&_battle)] { return battle->getOrderMode() == OrderMode::Aiming; });
        me().getCastBoard().show(skill->getRange());
    }
}

void PlayerOrders::touchForSkill(Vec2 point) {
    const Skill* skill = me().getSelectedSkill();
    if (!skill) {
        LOG_ERROR("A skill is aimed, but none is chosen");
        touchFreely(point, nullptr);
        return;
    }
    if (skill->getTargeting() == "NON_TARGET") {
        aimSkillAtCell(point);
    } else if (skill->getTargeting() == "TARGET") {
        // Skills for the team look among heroes only. If the unit found doesn't suit the skill, or
        // there is none, the touch ends the aiming and counts as an ordinary one.
        Unit* unit = skill->getTargetType() == "TEAM" ? _battle.getTouchedHero(point) : _battle.getTouchedUnit(point);
        if (acceptsUnit(me(), skill->getTargetType(), unit))
            aimSkillAtUnit(unit);
        else
            touchFreely(point, nullptr);
    }
}

// The cell has to lie on the shown cast board and pass the skill's cell rule. Otherwise the same
// point is taken as a free touch, which ends the aiming.
void PlayerOrders::aimSkillAtCell(Vec2 point) {
    const Cell cell = me().getCastBoard().getTouchedCell(point);
    if (!cell.isNone() && acceptsCell(_battle, me(), me().getSelectedSkill()->getNo(), cell))
        castOrRefuse(nullptr, cell);
    else
        touchFreely(point, nullptr);
}

// Goes there first when it must.
void PlayerOrders::aimSkillAtUnit(Unit* unit) {
    me().getCastBoard().clear();
    if (isInRange(me().getSelectedSkill()->getRange(), &me(), unit)) {
        castOrRefuse(unit, {});
        return;
    }
    me().setTarget(unit);
    // Aiming must end before the walk, since onStepEnded halts a hero that is still aiming. The
    // skill stays selected, because goOnToCast reads it again after each step.
    _battle.setOrderMode(OrderMode::Normal);
    me().setWalkingToUseSkill(true);
    goOnToCast();
}

void PlayerOrders::castOrRefuse(Unit* unit, Cell cell) {
    // Mana was checked when the skill was chosen, but aiming or walking takes time and it may have
    // been spent or drained since.
    if (me().getMp() < me().getSelectedSkill()->getManaCost()) {
        showBattleRefusal("0605");
        endAiming();
        return;
    }
    if (!unit) forgetTarget();
    castAtTarget(unit, cell);
}

// The mode is set to Casting before the cast is tried, and the hero's state afterwards tells
// whether it began. If not, mode and selection are taken back. The local reference keeps the skill
// alive throughout, whatever happens to the selection.
void PlayerOrders::castAtTarget(Unit* unit, Cell cell) {
    const RefPtr<Skill> skill = me().getSelectedSkill();
    me().getCastBoard().clear();
    _battle.setOrderMode(OrderMode::Casting);
    me().setWalkingToUseSkill(false);
    _layer.getHeroActions().cast(&me(), skill, unit, cell);
    // Something forbids it: the player can go on at once.
    if (me().getState() == UnitState::Cast) return;
    _battle.setOrderMode(OrderMode::Normal);
    me().setSelectedSkill(nullptr);
}

void PlayerOrders::endAiming() {
    me().getCastBoard().clear();
    // A skill that is being cast stays chosen: what breaks a cast looks for it.
    if (_battle.getOrderMode() != OrderMode::Casting) me().setSelectedSkill(nullptr);
    me().setWalkingToUseSkill(false);
    if (isAiming()) _battle.setOrderMode(OrderMode::Normal);
}

// --- What comes after an action ---

void PlayerOrders::onStepEnded() {
    // The order of the cases matters. Aiming or a fallen enemy stops the hero first; being within
    // reach comes before the rest of the path, so it doesn't walk on past its target. A path that
    // ended out of reach of a skill's target leads to a new approach.
    const Unit* target = me().getTarget();
    const bool hasTargetFallen = isEnemy(&me(), target) && target->isDead();
    if (isAiming() || hasTargetFallen)
        me().halt();
    else if (hasCaughtUp(me()))
        me().isWalkingToUseSkill() ? goOnToCast() : onSwingEnded();
    else if (!me().getPath().empty())
        _layer.getHeroActions().walk(&me());
    else if (me().isWalkingToUseSkill())
        goOnToCast();
    else
        me().wait();
}

void PlayerOrders::onSwingEnded() {
    Unit* target = me().getTarget();
    if (_layer.getEnd().isOver() || !isFoe(me(), target)) {
        // While a skill is aimed, the hero goes on striking an enemy in reach but doesn't run
        // after one; it halts and lets the target go.
        me().wait();
    } else if (!isAiming() || isInAttackRange(&me(), target)) {
        attackOrApproach(target);
    } else {
        me().halt();
        forgetTarget();
    }
}

void PlayerOrders::onSkillEnded(const Skill& skill) {
    // The player has sent the hero elsewhere meanwhile. A charge may have brought it away from that path.
    if (!me().getTarget() && !me().getPath().empty()) {
        // The goal is copied before halt(), so it doesn't depend on what is left of the path
        // afterwards. The way is then searched anew from where the skill left the hero.
        const Cell goal = me().getPath().back();
        me().halt();
        _layer.getHeroActions().sendHero(goal, me().getSlotNo(), true);
        return;
    }
    Unit* next = nullptr;
    // The last match wins, so the current target goes before the former one, which serves only
    // when the current one is no living enemy.
    if (!_layer.getEnd().isOver() && !isAiming() && !isForMovingAway(skill.getNo()))
        for (Unit* unit : {me().getFormerTarget(), me().getTarget()})
            if (isFoe(me(), unit)) next = unit;
    if (!next) {
        me().wait();
        return;
    }
    me().setTarget(next);
    _layer.getHud().makeTargetBox(next);
    me().startAi();
    attackOrApproach(next);
}

// On the way to whom the chosen skill is for.
void PlayerOrders::goOnToCast() {
    Unit* target = me().getTarget();
    const Skill* skill = me().getSelectedSkill();
    // The old path ends here, as the target may have moved: either the cast begins or approach()
    // looks for a new place.
    me().halt();
    if (!target || !skill) return;
    if (isInRange(skill->getRange(), &me(), target))
        castOrRefuse(target, {});
    else
        approach(target, true);
}

void PlayerOrders::attackOrApproach(Unit* target) {
    if (isInAttackRange(&me(), target)) {
        _layer.getHeroActions().attack(&me(), me().isNextBlowSpecial());
    } else {
        me().halt();
        approach(target, false);
    }
}

// Unlike attack(), which keeps the target when no place is found, this drops it together with its
// box, so the hero doesn't keep trying.
void PlayerOrders::approach(Unit* target, bool useSkill) {
    const Cell goal = findPlaceToStrike(_battle.getGrid(), me(), *target, useSkill);
    if (goal.isNone())
        forgetTarget();
    else
        _layer.getHeroActions().sendHero(goal, me().getSlotNo(), true);
}

void PlayerOrders::forgetTarget() {
    _layer.getHud().removeTargetBox();
    me().setTarget(nullptr);
}

}  // namespace game

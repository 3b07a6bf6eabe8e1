#include "battle/scene/PlayerOrders.h"

#include "battle/hud/Refusal.h"
#include "battle/rules/BattleLibrary.h"
#include "battle/scene/BattleEnd.h"
#include "battle/scene/BattleHud.h"
#include "battle/scene/BattleLayer.h"
#include "core/Texts.h"
#include "engine/base/Log.h"
#include "model/Item.h"
#include "model/SkillNumbers.h"
#include "network/NetworkManager.h"

namespace game {
namespace {

// The timer that waits until a skill can be begun.
constexpr const char* SKILL_CONFIRM = "characterSkillConfirm";

// These go where the caster looks, as far as they reach.
bool isAimedAhead(int skillNo) {
    return isOneOf(skillNo, {6, 37});
}

// These are no attacks: nobody fights on after them.
bool isForMovingAway(int skillNo) {
    return isOneOf(skillNo, {15, 32});
}

// Whether a skill takes that cell of those in its reach.
bool acceptsCell(const BattleGrid& grid, const BCharacter& caster, int skillNo, Cell cell) {
    const bool needsDistance = isOneOf(skillNo, {6, 37, 76, 77, 100, 146});
    if (!needsDistance && !isOneOf(skillNo, {4, 16, 54, 55, 78})) return true;
    if (needsDistance && cell == caster.getCell()) return false;
    return !BattleLibrary::isExistAliveUnit(UnitType::None, cell) && BattleLibrary::isValidOneCoord(grid, cell);
}

bool acceptsUnit(const BCharacter& caster, const std::string& targetType, const Unit* unit) {
    if (!unit) return false;
    if (targetType == "ALL") return true;
    if (!BattleLibrary::isEnemy(&caster, unit)) return targetType == "TEAM";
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
    return BattleLibrary::isEnemy(&unit, other) && !other->isDead();
}

// Whether the character has come within reach of the enemy that it follows: both may have walked.
bool hasCaughtUp(const BCharacter& me) {
    const Unit* target = me.getTargetUnit();
    if (!isFoe(me, target)) return false;
    const Skill* skill = me.getIsSkillWalk() ? me.getSelectedSkill() : nullptr;
    return BattleLibrary::isExistTargetInCastRange(skill ? skill->getRange() : me.getAttRange(), &me, target);
}

}  // namespace

BCharacter& PlayerOrders::me() const {
    return *_battle.getMyCharacter();
}

bool PlayerOrders::isAiming() const {
    return _battle.getUnitMode() == kUnitMode::Skill;
}

// --- Walking and attacking ---

void PlayerOrders::touch(Vec2 point) {
    me().setIsSkillWalk(false);
    if (!me().isOnItsFeet() || !BattleLibrary::isValidTouched(&me())) return;
    me().endAI();
    // The same touch goes on as an order.
    if (_battle.getUnitMode() == kUnitMode::Cast) _layer.getCharacterActions().characterActionCastCancel(&me());
    if (isAiming())
        characterTouchAsSkill(point);
    else
        characterTouchAsNormal(point, nullptr);
}

void PlayerOrders::choose(Unit* unit) {
    if (!isAiming()) {
        characterTouchAsNormal({}, unit);
        return;
    }
    const Skill* skill = me().getSelectedSkill();
    if (skill && skill->getTargeting() == "TARGET" && acceptsUnit(me(), skill->getTargetType(), unit))
        aimSkillAtUnit(unit);
    else
        endAiming();
}

// A unit that was chosen on a panel goes before the point.
void PlayerOrders::characterTouchAsNormal(Vec2 point, Unit* unit) {
    endAiming();
    Unit* target = unit ? unit : _battle.getTouchedAllUnit(point);
    if (target && !me().getIsOtherDimension()) {
        if (BattleLibrary::isEnemy(&me(), target)) {
            attack(target);
        } else {
            me().setTargetUnit(target);
            me().setPathList({});
            if (me().getUnitState() == kUnitState::NormalAttack) me().actionWait();
        }
        _layer.getHud().makeTargetUnitBox(target);
        return;
    }
    // Who was chosen on a panel stands nowhere.
    const Cell cell =
        unit ? Cell() : AnimationProtocol::getTouchedCell(_layer.getBgMapLayer()->convertToNodeSpace(point));
    if (cell.isNone()) return;
    BattleLibrary::checkConcentrationAndRemove(&me());
    me().setTargetUnit(nullptr);
    _layer.getCharacterActions().characterSetMovePath(cell, me().getSlotNo(), false);
}

void PlayerOrders::attack(Unit* unit) {
    if (!me().isOnItsFeet() || unit->isDead()) return;
    me().startAI();
    me().setTargetUnit(unit);
    if (BattleLibrary::isExistTargetInAttRange(&me(), unit)) {
        // A walk ends with its step; a swing is followed by one at the new target.
        if (me().getUnitState() == kUnitState::Walk) me().setPathList({});
        if (me().getUnitState() == kUnitState::Wait)
            _layer.getCharacterActions().characterActionNormalAttack(&me(), me().getIsSpk());
        return;
    }
    const Cell goal = BattleLibrary::getTargetCoordOfCharacter(&me(), unit, false);
    if (goal.isNone())
        me().setPathList({});
    else
        _layer.getCharacterActions().characterSetMovePath(goal, me().getSlotNo(), true);
}

// --- Skills and items ---

void PlayerOrders::useSkill(Skill* skill) {
    me().setIsSkillWalk(false);
    const bool isCasting =
        _battle.getUnitMode() == kUnitMode::Cast || me().getUnitState() == kUnitState::Cast || me().isRunningCast();
    if (skill->getLv() < 1 || isCasting) return;
    if (me().getCurMp() < skill->getNeedMp()) {
        showBattleRefusal("0605");
        return;
    }
    if (!BattleLibrary::isValidUseSkill(&me(), skill)) {
        showBattleRefusal("0613");
        return;
    }
    me().setPathList({});
    me().getCastBoard().removeCastBoard();
    BattleLibrary::checkConcentrationAndRemove(&me());
    me().setSelectedSkill(skill);
    me().endAI();
    characterSkillConfirm();
}

void PlayerOrders::useItem(const Item* item) const {
    me().setIsSkillWalk(false);
    if (BattleLibrary::isValidUseItem(&me()))
        NetworkManager::useQuickSlot(me().getId(), item->getSlotNo(), item->getCount());
    else
        showBattleRefusal("0612");
}

void PlayerOrders::characterSkillConfirm() {
    if (me().getUnitState() != kUnitState::Wait && me().getUnitState() != kUnitState::NormalAttack) {
        if (!_layer.isScheduled(SKILL_CONFIRM))
            _layer.schedule(SKILL_CONFIRM, 0, [this](float) { characterSkillConfirm(); });
        return;
    }
    _layer.unschedule(SKILL_CONFIRM);
    const RefPtr<Skill> skill = me().getSelectedSkill();
    if (!skill || skill->getLv() <= 0) return;

    if (skill->getTargeting() == "SELF") {
        characterStartCastForTarget(&me(), {});
    } else if (skill->getTargeting() == "SELF_RANGE") {
        characterStartCastForTarget(&me(), me().getCell());
    } else if (isAimedAhead(skill->getNo())) {
        forgetTarget();
        const Cell step = STEPS[static_cast<size_t>(me().getDirection()) % STEPS.size()];
        characterStartCastForTarget(nullptr, me().getCell() + step * (skill->getRange() + me().getHalfSize()));
    } else {
        ErrorAlert::getInstance()->showCustomAlert2(COLOR_YELLOW, skill->getName(), getAimText(*skill));
        _battle.setUnitMode(kUnitMode::Skill);
        me().getCastBoard().setCastBoard(skill->getRange());
    }
}

void PlayerOrders::characterTouchAsSkill(Vec2 point) {
    const Skill* skill = me().getSelectedSkill();
    if (!skill) {
        LOG_ERROR("A skill is aimed, but none is chosen");
        characterTouchAsNormal(point, nullptr);
        return;
    }
    if (skill->getTargeting() == "NON_TARGET") {
        aimSkillAtCell(point);
    } else if (skill->getTargeting() == "TARGET") {
        Unit* unit =
            skill->getTargetType() == "TEAM" ? _battle.getTouchedCharacter(point) : _battle.getTouchedAllUnit(point);
        if (acceptsUnit(me(), skill->getTargetType(), unit))
            aimSkillAtUnit(unit);
        else
            characterTouchAsNormal(point, nullptr);
    }
}

void PlayerOrders::aimSkillAtCell(Vec2 point) {
    const Cell cell = me().getCastBoard().getTouchedCell(point);
    if (!cell.isNone() && acceptsCell(_battle.getMatrixDataList(), me(), me().getSelectedSkill()->getNo(), cell))
        castOrRefuse(nullptr, cell);
    else
        characterTouchAsNormal(point, nullptr);
}

// Goes there first when it must.
void PlayerOrders::aimSkillAtUnit(Unit* unit) {
    me().getCastBoard().removeCastBoard();
    if (BattleLibrary::isExistTargetInCastRange(me().getSelectedSkill()->getRange(), &me(), unit)) {
        castOrRefuse(unit, {});
        return;
    }
    me().setTargetUnit(unit);
    _battle.setUnitMode(kUnitMode::Normal);
    me().setIsSkillWalk(true);
    goOnToCast();
}

void PlayerOrders::castOrRefuse(Unit* unit, Cell cell) {
    if (me().getCurMp() < me().getSelectedSkill()->getNeedMp()) {
        showBattleRefusal("0605");
        endAiming();
        return;
    }
    me().getCastBoard().removeCastBoard();
    if (!unit) forgetTarget();
    characterStartCastForTarget(unit, cell);
}

void PlayerOrders::characterStartCastForTarget(Unit* unit, Cell cell) {
    const RefPtr<Skill> skill = me().getSelectedSkill();
    _battle.setUnitMode(kUnitMode::Cast);
    me().setIsSkillWalk(false);
    _layer.getCharacterActions().characterActionCast(&me(), skill, unit, cell);
    // Something forbids it: the player can go on at once.
    if (me().getUnitState() == kUnitState::Cast) return;
    _battle.setUnitMode(kUnitMode::Normal);
    me().setSelectedSkill(nullptr);
}

void PlayerOrders::endAiming() {
    me().getCastBoard().removeCastBoard();
    // A skill that is being cast stays chosen: what breaks a cast looks for it.
    if (_battle.getUnitMode() != kUnitMode::Cast) me().setSelectedSkill(nullptr);
    me().setIsSkillWalk(false);
    if (isAiming()) _battle.setUnitMode(kUnitMode::Normal);
}

// --- What comes after an action ---

void PlayerOrders::onStepEnded() {
    const Unit* target = me().getTargetUnit();
    const bool hasTargetFallen = BattleLibrary::isEnemy(&me(), target) && target->isDead();
    if (isAiming() || hasTargetFallen)
        me().halt();
    else if (hasCaughtUp(me()))
        me().getIsSkillWalk() ? goOnToCast() : onSwingEnded();
    else if (!me().getPathList().empty())
        _layer.getCharacterActions().characterActionWalk(&me());
    else if (me().getIsSkillWalk())
        goOnToCast();
    else
        me().actionWait();
}

void PlayerOrders::onSwingEnded() {
    Unit* target = me().getTargetUnit();
    if (_layer.getEnd().isGameClose() || !isFoe(me(), target)) {
        me().actionWait();
    } else if (!isAiming() || BattleLibrary::isExistTargetInAttRange(&me(), target)) {
        attackOrApproach(target);
    } else {
        me().halt();
        forgetTarget();
    }
}

void PlayerOrders::onSkillEnded(const Skill& skill) {
    Unit* next = nullptr;
    if (!_layer.getEnd().isGameClose() && !isAiming() && !isForMovingAway(skill.getNo()))
        for (Unit* unit : {me().getBeforeTargetUnit(), me().getTargetUnit()})
            if (isFoe(me(), unit)) next = unit;
    if (!next) {
        me().actionWait();
        return;
    }
    me().setTargetUnit(next);
    _layer.getHud().makeTargetUnitBox(next);
    me().startAI();
    attackOrApproach(next);
}

// On the way to whom the chosen skill is for.
void PlayerOrders::goOnToCast() {
    Unit* target = me().getTargetUnit();
    const Skill* skill = me().getSelectedSkill();
    me().halt();
    if (!target || !skill) return;
    if (BattleLibrary::isExistTargetInCastRange(skill->getRange(), &me(), target))
        castOrRefuse(target, {});
    else
        approach(target, true);
}

void PlayerOrders::attackOrApproach(Unit* target) {
    if (BattleLibrary::isExistTargetInAttRange(&me(), target)) {
        _layer.getCharacterActions().characterActionNormalAttack(&me(), me().getIsSpk());
    } else {
        me().halt();
        approach(target, false);
    }
}

void PlayerOrders::approach(Unit* target, bool useSkill) {
    const Cell goal = BattleLibrary::getTargetCoordOfCharacter(&me(), target, useSkill);
    if (goal.isNone())
        forgetTarget();
    else
        _layer.getCharacterActions().characterSetMovePath(goal, me().getSlotNo(), true);
}

void PlayerOrders::forgetTarget() {
    _layer.getHud().removeTargetUnitBox();
    me().setTargetUnit(nullptr);
}

}  // namespace game

/*
 * Turns the player's touches into orders for their own character. onTouchEnded() lets the tutorial
 * and the panels have the touch first, then hands it on by the battle's unit mode: in Skill mode
 * it aims the selected skill, otherwise it picks a target or a cell to walk to.
 * characterSkillConfirm() starts a skill or enters Skill mode, and every cast made here passes
 * through characterStartCastForTarget(). The unit mode, the selected skill, the cast board and the
 * skill-walk flag belong together, and endAiming() resets them when aiming is given up.
 */
#include <algorithm>

#include "battle/hud/BattleAggroLayer.h"
#include "battle/hud/BattleSymbolLayer.h"
#include "battle/hud/Refusal.h"
#include "battle/model/BattleManager.h"
#include "battle/rules/BattleLibrary.h"
#include "battle/scene/BattleLayer.h"
#include "battle/scene/BattleTutorial.h"
#include "core/Util.h"
#include "engine/action/Action.h"
#include "engine/base/Director.h"
#include "engine/base/Log.h"
#include "model/SkillNumbers.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr int TAG_CLICK = 3010;  // on the map
constexpr int Z_CLICK = 9999;

// These go where the caster looks, as far as they reach.
bool isAimedAhead(int skillNo) {
    return isOneOf(skillNo, {6, 37});
}

// Whether a skill takes that cell of those in its reach.
bool acceptsCell(const BCharacter& caster, int skillNo, Cell cell) {
    // Skills in neither list take any cell of their board. Those in either list need a valid cell
    // without a living unit, and those in the first also refuse the caster's own cell.
    const bool needsDistance = isOneOf(skillNo, {6, 37, 76, 77, 100, 146});
    if (!needsDistance && !isOneOf(skillNo, {4, 16, 54, 55, 78})) return true;
    if (needsDistance && cell == caster.getCell()) return false;
    return !BattleLibrary::isExistAliveUnit(UnitType::None, cell) &&
           BattleLibrary::isValidOneCoord(battleData()->getMatrixDataList(), cell);
}

// "ALL" takes the dead as well, and so does "TEAM" for anyone who is not an enemy. Only "ENEMY"
// insists on a living unit.
bool acceptsUnit(const BCharacter& caster, const std::string& targetType, const Unit* unit) {
    if (!unit) return false;
    if (targetType == "ALL") return true;
    if (!BattleLibrary::isEnemy(&caster, unit)) return targetType == "TEAM";
    return targetType == "ENEMY" && !unit->isDead();
}

// By the drawn part of the mark.
bool isTouched(const BCharacter::CastMark& mark, Vec2 pointOnMap, Vec2 point) {
    // The cheap box test comes first; only then is the pixel looked up, so that the transparent
    // corners of a mark don't count. The image counts its rows from the top and the node from the
    // bottom: in a mark 40 high, a touch at y 10 reads row 30.
    const Node* sprite = mark.sprite;
    if (!sprite->getBoundingBox().contains(pointOnMap)) return false;
    const Vec2 inside = sprite->convertToNodeSpace(point);
    const float scale = Director::getInstance()->getContentScaleFactor();
    return Util::pixelAt("tile_area.png", {inside.x, sprite->getHeight() - inside.y}, scale).a != 0;
}

// What the player is asked for once a skill is chosen.
std::string getAimText(const Skill& skill) {
    constexpr std::pair<std::string_view, const char*> TARGETS[] = {
        {"ENEMY", "0607"}, {"TEAM", "0608"}, {"ALL", "0609"}};
    // Skills that need no aiming get an empty text.
    if (skill.getTargeting() == "NON_TARGET") return text("0606");
    if (skill.getTargeting() != "TARGET") return {};
    for (const auto& [type, key] : TARGETS)
        if (type == skill.getTargetType()) return text(key);
    return " Error!!!!";
}

}  // namespace

bool BattleLayer::onTouchBegan(Touch* touch) {
    if (!_battle) return false;
    _aggroLayer->onTouchBeganEvent(touch);
    return true;
}

void BattleLayer::onTouchMoved(Touch* touch) {
    _aggroLayer->onTouchMovedEvent(touch);
}

// The order of the checks matters: a touch the tutorial keeps or the aggro layer uses goes no
// further, while one that closes the symbol layer still counts as an order.
void BattleLayer::onTouchEnded(Touch* touch) {
    const Vec2 point = touch->getLocation();
    if (_tutorial && !_tutorial->touch(point)) return;
    if (_aggroLayer->onTouchEndedEvent(touch)) return;
    if (_symbolLayer->getIsOn()) _symbolLayer->updateOnOff();

    BCharacter* me = _battle->getMyCharacter();
    if (!me) return;
    // A new touch gives up a walk towards a skill's target, even if the checks below then drop the
    // touch.
    me->setIsSkillWalk(false);
    if (isGameClose() || !me->isOnItsFeet()) return;
    if (!BattleLibrary::isValidTouched(me)) return;
    me->endAI();
    // The mode is read again after the cast is cancelled, so one touch can both break a cast and
    // give the next order.
    if (_battle->getUnitMode() == kUnitMode::Cast) characterTouchAsCast();
    if (_battle->getUnitMode() == kUnitMode::Skill)
        characterTouchAsSkill(point);
    else
        characterTouchAsNormal(point, nullptr);
}

// --- Walking and attacking ---

void BattleLayer::characterTouchAsNormal(Vec2 point, Unit* unit) {
    // A unit passed in was chosen directly and point is then not used; with null, the unit is
    // looked up under the point. Aiming ends in both cases, so the selected skill is gone
    // afterwards.
    BCharacter* me = _battle->getMyCharacter();
    if (!me) return;
    endAiming(me);
    Unit* target = unit ? unit : _battle->getTouchedAllUnit(point);
    // While the character is in the other dimension units can't be picked, and the touch counts as
    // one on the ground behind them.
    if (target && !me->getIsOtherDimension()) {
        if (BattleLibrary::isEnemy(me, target)) {
            characterTargetedNormal(me, target);
        } else {
            // Someone who is not an enemy is only selected: the path is emptied and a running
            // attack is ended, so that the character doesn't go on hitting its former target.
            me->setTargetUnit(target);
            me->setPathList({});
            if (me->getUnitState() == kUnitState::NormalAttack) characterActionWait(me);
        }
        makeTargetUnitBox(target);
        return;
    }
    // Who was chosen on a panel stands nowhere.
    const Cell cell = unit ? Cell() : AnimationProtocol::getTouchedCell(_bgMapLayer->convertToNodeSpace(point));
    if (cell.isNone()) return;
    BattleLibrary::checkConcentrationAndRemove(me);
    me->setTargetUnit(nullptr);
    characterSetMovePath(cell, me->getSlotNo(), false);
}

void BattleLayer::characterTargetedNormal(BCharacter* character, Unit* unit) {
    if (!character || !character->isOnItsFeet() || !unit || unit->isDead()) return;
    character->startAI();
    character->setTargetUnit(unit);
    // In range, only a waiting character has to be set swinging here. Out of range, it walks to a
    // cell from which it can attack, and if there is none it drops the path it had.
    if (BattleLibrary::isExistTargetInAttRange(character, unit)) {
        // A walk ends with its step; a swing is followed by one at the new target.
        if (character->getUnitState() == kUnitState::Walk) character->setPathList({});
        if (character->getUnitState() == kUnitState::Wait)
            characterActionNormalAttack(character, character->getIsSpk());
        return;
    }
    const Cell goal = BattleLibrary::getTargetCoordOfCharacter(character, unit, false);
    if (goal.isNone())
        character->setPathList({});
    else
        characterSetMovePath(goal, character->getSlotNo(), true);
}

// --- Skills ---

void BattleLayer::characterSkillConfirm() {
    BCharacter* me = _battle->getMyCharacter();
    if (!me) return;
    // A skill can begin only while the character waits or attacks. In another state, such as in
    // the middle of a step, this method schedules itself for every frame until the state allows
    // it; the isScheduled() check keeps repeated presses from scheduling it again.
    if (me->getUnitState() != kUnitState::Wait && me->getUnitState() != kUnitState::NormalAttack) {
        if (!isScheduled(SKILL_CONFIRM)) schedule(SKILL_CONFIRM, 0, [this](float) { characterSkillConfirm(); });
        return;
    }
    // Without this the retry would confirm the same skill again in the next frame.
    unschedule(SKILL_CONFIRM);
    const RefPtr<Skill> skill = me->getSelectedSkill();
    if (!skill || skill->getLv() <= 0) return;

    if (skill->getTargeting() == "SELF") {
        characterStartCastForTarget(me, {});
    } else if (skill->getTargeting() == "SELF_RANGE") {
        characterStartCastForTarget(me, me->getCell());
    } else if (isAimedAhead(skill->getNo())) {
        removeTargetUnitBox();
        me->setTargetUnit(nullptr);
        // The remainder keeps the index inside STEPS whatever the direction holds. The aimed cell
        // lies at full reach, counted from the body's edge: range 3 and half size 1 give 4 steps
        // ahead.
        const Cell step = STEPS[static_cast<size_t>(me->getDirection()) % STEPS.size()];
        characterStartCastForTarget(nullptr, me->getCell() + step * (skill->getRange() + me->getHalfSize()));
    } else {
        // The cast waits for a touch: Skill mode sends the next one to characterTouchAsSkill(),
        // and the board marks the cells in range.
        ErrorAlert::getInstance()->showCustomAlert2(COLOR_YELLOW, skill->getName(), getAimText(*skill));
        _battle->setUnitMode(kUnitMode::Skill);
        me->setCastBoard(skill->getRange());
    }
}

void BattleLayer::characterTouchAsSkill(Vec2 point) {
    BCharacter* me = _battle->getMyCharacter();
    const Skill* skill = me ? me->getSelectedSkill() : nullptr;
    if (!skill) {
        LOG_ERROR("A skill is aimed, but none is chosen");
        characterTouchAsNormal(point, nullptr);
        return;
    }
    // A touch that fits no mark or no acceptable unit becomes a normal order, which also ends the
    // aiming. For "TEAM" the unit is looked up among characters only.
    if (skill->getTargeting() == "NON_TARGET") {
        aimSkillAtCell(me, point);
    } else if (skill->getTargeting() == "TARGET") {
        Unit* unit =
            skill->getTargetType() == "TEAM" ? _battle->getTouchedCharacter(point) : _battle->getTouchedAllUnit(point);
        if (acceptsUnit(*me, skill->getTargetType(), unit))
            aimSkillAtUnit(me, unit);
        else
            characterTouchAsNormal(point, nullptr);
    }
}

// Takes a unit chosen without a point on the map. An unsuitable one therefore only ends the aiming
// and causes no walk or attack.
void BattleLayer::characterTouchAsSkill2(Unit* unit) {
    BCharacter* me = _battle->getMyCharacter();
    if (!me) return;
    const Skill* skill = me->getSelectedSkill();
    if (skill && skill->getTargeting() == "TARGET" && acceptsUnit(*me, skill->getTargetType(), unit))
        aimSkillAtUnit(me, unit);
    else
        endAiming(me);
}

void BattleLayer::characterTouchAsCast() {
    characterActionCastCancel(_battle->getMyCharacter());
}

void BattleLayer::aimSkillAtCell(BCharacter* me, Vec2 point) {
    const Vec2 onMap = _bgMapLayer->convertToNodeSpace(point);
    const auto& board = me->getCastBoard();
    const auto mark =
        std::find_if(board.begin(), board.end(), [&](const auto& entry) { return isTouched(entry, onMap, point); });
    // The end of the board must be tested first, since mark can't be read there. The skill's
    // number has to be read before characterTouchAsNormal(), which clears the selection.
    if (mark == board.end() || !acceptsCell(*me, me->getSelectedSkill()->getNo(), mark->cell)) {
        characterTouchAsNormal(point, nullptr);
        return;
    }
    // Copied because castOrRefuse() takes down the board that mark points into.
    const Cell cell = mark->cell;
    castOrRefuse(me, nullptr, cell);
}

// Goes there first when it must.
void BattleLayer::aimSkillAtUnit(BCharacter* me, Unit* unit) {
    me->removeCastBoard();
    // Out of range the skill stays selected while the mode returns to Normal; together with the
    // skill-walk flag this lets goOnToCast() cast it later. Calling endAiming() here would lose
    // the skill.
    if (BattleLibrary::isExistTargetInCastRange(me->getSelectedSkill()->getRange(), me, unit)) {
        castOrRefuse(me, unit, {});
        return;
    }
    me->setTargetUnit(unit);
    _battle->setUnitMode(kUnitMode::Normal);
    me->setIsSkillWalk(true);
    goOnToCast(me);
}

void BattleLayer::castOrRefuse(BCharacter* me, Unit* unit, Cell cell) {
    // Mana equal to the cost is enough: 30 of 30 casts, 29 is refused and ends the aiming.
    if (me->getCurMp() < me->getSelectedSkill()->getNeedMp()) {
        showBattleRefusal("0605");
        endAiming(me);
        return;
    }
    me->removeCastBoard();
    // A skill aimed at a cell drops the former target together with its box.
    if (!unit) {
        removeTargetUnitBox();
        me->setTargetUnit(nullptr);
    }
    characterStartCastForTarget(unit, cell);
}

// Leaves the Cast mode alone, so a running cast isn't ended by this.
void BattleLayer::endAiming(BCharacter* me) {
    me->removeCastBoard();
    me->setSelectedSkill(nullptr);
    me->setIsSkillWalk(false);
    if (_battle->getUnitMode() == kUnitMode::Skill) _battle->setUnitMode(kUnitMode::Normal);
}

void BattleLayer::characterStartCastForTarget(Unit* unit, Cell cell) {
    BCharacter* me = _battle->getMyCharacter();
    // Holds the skill for the whole call, even if the character's selection changes during the
    // cast.
    const RefPtr<Skill> skill = me ? me->getSelectedSkill() : nullptr;
    if (!skill) return;
    // The mode is set before the cast is tried, and the character's state tells afterwards whether
    // it began. If it didn't, both mode and selection are taken back.
    _battle->setUnitMode(kUnitMode::Cast);
    me->setIsSkillWalk(false);
    characterActionCast(me, skill, unit, cell);
    // Something forbids it: the player can go on at once.
    if (me->getUnitState() == kUnitState::Cast) return;
    _battle->setUnitMode(kUnitMode::Normal);
    me->setSelectedSkill(nullptr);
}

// --- Where the player has sent their character ---

void BattleLayer::showClickAnimation(Vec2 point, bool valid) {
    constexpr int SHOWN_FRAMES = 8;
    // Only one marker is on the map at a time; a new touch replaces one still playing.
    _bgMapLayer->removeChildByTag(TAG_CLICK);
    auto frames = cutIntoCells(valid ? "click_animation.png" : "click_animation2.png", 3, 3, SHOWN_FRAMES);
    // The sprite below needs a first frame.
    if (frames.empty()) return;
    Sprite* marker = addAt(_bgMapLayer, Sprite::create(frames.front()), point, ANCHOR_CENTER, Z_CLICK);
    marker->setTag(TAG_CLICK);
    // Eight frames of 0.05 seconds last 0.4 seconds, after which the marker removes itself.
    marker->runAction(action::sequence(
        {action::animate({.frames = std::move(frames), .delayPerFrame = 0.05f}), action::removeSelf()}));
}

}  // namespace game

/*
 * Carries out what heroes do in battle: walking, normal attacks, casts and skills. An action
 * begins in walk, attack, cast or useSkill, which halt a hero that may not act. When it is over,
 * onActionEnded, onCastEnded or onSkillEnded choose what follows: the player's own hero is mostly
 * handed to the orders, while the others walk on along their path or wait. The own hero's steps,
 * attacks and casts are reported until the battle is over; the owner's client also reports the end
 * of casts and charges, and lets buffs strike that punish a step or a cast.
 */
#include "battle/scene/BattleCharacters.h"

#include "battle/hud/BattleSkillLayer.h"
#include "battle/model/CellPlaces.h"
#include "battle/rules/BuffRules.h"
#include "battle/rules/Reach.h"
#include "battle/rules/Speeds.h"
#include "battle/rules/Ways.h"
#include "battle/scene/BattleCamera.h"
#include "battle/scene/BattleEffects.h"
#include "battle/scene/BattleEnd.h"
#include "battle/scene/BattleHud.h"
#include "battle/scene/BattleLayer.h"
#include "battle/scene/BattleTutorial.h"
#include "battle/scene/PlayerOrders.h"
#include "battle/scene/UnitWays.h"
#include "battle/unit/BattleReports.h"
#include "engine/base/Log.h"

namespace game {

void BattleCharacters::wait(Hero* character) {
    if (character && !character->isDead()) character->wait();
}

// --- Walking ---

bool BattleCharacters::sendCharacter(Cell cell, int slot, bool noMarker) {
    // False means that the order was refused: there is no such hero, it is dead, or the owner's
    // client sees no room for it. An own hero for whom no way is found still gets true, with an
    // empty path.
    Hero* character = _battle.getHero(slot);
    if (!character || character->isDead()) return false;
    const BattleGrid& grid = _battle.getGrid();
    if (character->isMine()) {
        character->setPath(findWay(grid, *character, cell, _layer.getCamera().getCentreCell()));
    } else {
        // The others' steps come one by one.
        if (_battle.isOwner() && !hasRoom(grid, character->getCell(), cell, character->getSize())) return false;
        character->setPath({cell});
    }
    if (!noMarker) _layer.getEffects().showClickAnimation(positionOf(cell), grid.isFree(cell));

    // Whoever walks already goes there after this step.
    const UnitState state = character->getState();
    // In any other state the path is only stored here. A normal attack is given up for the walk, a
    // cast is not.
    const bool canStart = state == UnitState::Wait || state == UnitState::NormalAttack;
    if (canStart && !character->getPath().empty()) walk(character);
    return true;
}

// Takes a single step. For the others' heroes, onActionEnded calls this again after each one,
// until the path is empty and the hero halts.
void BattleCharacters::walk(Hero* character) {
    if (!character || character->isDead()) return;
    if (character->getPath().empty() || !canMove(character)) {
        character->halt();
        return;
    }
    const Cell from = character->getCell();
    // A cell is dropped once the hero stands on it, not when it sets out for it. With the path A,
    // B and a walking hero on A, A goes, and onActionEnded leads on to the step to B.
    if (character->getPath().front() == from) {
        character->getPath().erase(character->getPath().begin());
        onActionEnded(character);
        return;
    }
    // The others' clients look for their ways themselves.
    const BattleGrid& grid = _battle.getGrid();
    const bool isFree = character->isMine() ? clearWay(grid, *character, _layer.getCamera().getCentreCell())
                                            : isNextStepFree(grid, *character);
    if (!isFree) {
        character->halt();
        return;
    }
    const Cell to = character->getPath().front();
    character->walk(from, to);
    // Sent as the step begins, so it names both cells.
    if (character->isMine() && !_layer.getEnd().isOver()) report::move(ST_BOTH, character->getId(), from, to);
    // Only one client may let the shackles strike, or a single step would hurt once for each
    // client that shows it.
    if (!_battle.isOwner()) return;
    // Each step hurts.
    for (const auto& buff : character->getBuffList())
        if (buff->is("shackles")) _layer.getLandings().strikeThroughBuff(buff->sender, buff->no, {}, {character});
}

// --- Normal attacks ---

void BattleCharacters::attack(Hero* character, bool special) {
    if (!character || character->isDead()) return;
    if (!canAttack(character)) {
        character->halt();
        return;
    }
    Unit* target = character->getTarget();
    // The target may have died since the attack was ordered. The hero then waits, as nothing keeps
    // it from acting.
    if (!target || target->isDead()) {
        character->wait();
        return;
    }
    character->attack(target, special);
    if (!character->isMine() || _layer.getEnd().isOver()) return;
    // The report carries both the speed before buffs and the seconds that come of it with them.
    const int speed = character->getAttackSpeed();
    report::normalAttack({.st = ST_SHOW,
                          .unit = character->getId(),
                          .orgAttSpd = speed,
                          .forAttSpd = secondsOfAttack(*character, speed, character->getBuffList()),
                          .recUnitList = {{target->getId()}},
                          .syncDataList = {character, target},
                          .special = special});
    // Reached for the own hero only, and not after the end of the battle, because of the return
    // above.
    character->countBlow();
}

// --- Skills: the caster's client begins them, the owner's client ends the cast, and the server lets them happen ---

void BattleCharacters::cast(Hero* character, Skill* skill, Unit* target, Cell cell) {
    if (!character || !skill || character->isDead()) return;
    if (!canUseSkill(character, skill)) {
        character->halt();
        return;
    }
    // A cast at a bare cell leaves the earlier target as it is.
    if (target) {
        character->setTarget(target);
        if (character->isMine()) _layer.getHud().makeTargetBox(target);
    }
    // The own hero's selection is not touched here; for the others nothing else in this class sets
    // it.
    if (!character->isMine()) character->setSelectedSkill(skill);
    character->cast(skill, target, cell);
    if (character->isMine() && !_layer.getEnd().isOver())
        report::useSkill({.st = ST_SHOW,
                          .unit = character->getId(),
                          .skillType = "casting",
                          .skillNo = skill->getNo(),
                          .targetUnit = target,
                          .target = cell});
    // Only these two kinds show their blast on the ground. This has to come after the report,
    // which is due for every kind of skill.
    if (skill->getTargeting() != "NON_TARGET" && skill->getTargeting() != "SELF_RANGE") return;
    const bool isHostile = isEnemy(_battle.getMyHero(), character);
    character->getBlastBoard().show(*skill, character->getHalfSize(), character->getCell(), cell,
                                    character->isMine() ? BlastBoard::View::Mine
                                    : isHostile         ? BlastBoard::View::Enemy
                                                        : BlastBoard::View::Ally);
}

void BattleCharacters::cancelCast(Hero* character) {
    if (!character || character->isDead()) return;
    // The marks and the touch mode are reset even if no cast is running, so this also ends mere
    // aiming. Only a real cast gets past the state check below and is reported as cancelled.
    character->getCastBoard().clear();
    if (character->isMine()) _battle.setTouchMode(TouchMode::Normal);
    if (character->getState() != UnitState::Cast && !character->isCasting()) return;
    character->cancelCast();
    character->setSelectedSkill(nullptr);
    character->wait();
    if (character->isMine() && !_layer.getEnd().isOver())
        report::useSkill({.st = ST_SHOW, .unit = character->getId(), .skillType = "castCancel"});
}

void BattleCharacters::onCastEnded(Hero* character, Skill* skill, Unit* target, Cell cell) {
    if (character->isMine()) {
        _battle.setTouchMode(TouchMode::Normal);
        _layer.getHud().getBattleSkillLayer()->limitTouch(skill->getNo());
    }
    character->setSelectedSkill(nullptr);
    // The end of the cast is not yet the skill: the hero waits until useSkill is called for it.
    character->wait();
    if (!_battle.isOwner()) return;
    report::useSkill({.st = ST_PROCESS,
                      .unit = character->getId(),
                      .skillType = "startSkill",
                      .skillNo = skill->getNo(),
                      .targetUnit = target,
                      .target = cell});
    // The mark strikes with this fixed skill number, unlike the shackles in walk, which use the
    // number of their buff.
    constexpr int SKILL_OF_SILENCE = 95;
    for (const auto& buff : character->getBuffList())
        if (buff->is("markOfSilence"))
            _layer.getLandings().strikeThroughBuff(buff->sender, SKILL_OF_SILENCE, {}, {character});
}

void BattleCharacters::useSkill(Hero* character, Skill* skill, Unit* target, Cell cell) {
    if (!character || !skill || character->isDead()) return;
    // The next cast may have begun before the server let this skill happen.
    if (character->isMine() && character->getState() == UnitState::Cast) cancelCast(character);
    // Asked after the cancelling above, which has put the hero back to waiting.
    if (!canUseSkill(character, skill)) {
        character->halt();
        return;
    }
    // What is left of it begins where the charge does.
    if (skill->isCharge() && !character->isMine()) character->setPath({});
    character->useSkill(skill, target, cell);
    // The cool time begins when the skill takes place; a cast that was cancelled before has
    // started none here.
    if (character->isMine()) _layer.getHud().getBattleSkillLayer()->beginCoolTime(skill->getNo());
}

void BattleCharacters::onSkillEnded(Hero* character, Skill* skill) {
    // A charge moves the hero without a step through walk, so its final cell is reported, as both
    // start and end.
    if (skill->isCharge() && _battle.isOwner())
        report::move(ST_PROCESS, character->getId(), character->getCell(), character->getCell());
    // Another one may have been chosen meanwhile.
    if (character->getSelectedSkill() == skill) character->setSelectedSkill(nullptr);
    // For the others, walk takes up what is left of their path, or halts them if there is nothing.
    if (character->isMine())
        _layer.getOrders().onSkillEnded(*skill);
    else
        walk(character);
}

// --- What comes after an action ---

void BattleCharacters::onActionEnded(Hero* character) {
    // The state is still that of the action which has just ended. After a revival every hero goes
    // through walk, the own one too, and an empty path then makes it halt.
    switch (character->getState()) {
        case UnitState::Walk:
            if (character->isMine())
                _layer.getOrders().onStepEnded();
            else
                walk(character);
            break;
        case UnitState::Revival:
            walk(character);
            break;
        case UnitState::Dead:
            if (BattleTutorial* tutorial = _layer.getTutorial()) tutorial->onHeroFallen();
            break;
        case UnitState::NormalAttack:
            endSwing(character);
            break;
        default:
            break;
    }
}

void BattleCharacters::endSwing(Hero* character) {
    if (!character->isMine()) {
        character->wait();
        return;
    }
    character->setRest(0);  // rounding must not cost them a turn
    BattleTutorial* tutorial = _layer.getTutorial();
    // When countAttack returns true, the orders are not told of the swing, and nothing further
    // follows from here.
    if (!tutorial || !tutorial->countAttack(character)) _layer.getOrders().onSwingEnded();
}

// --- Life and death, as the server says ---

void BattleCharacters::revive(Hero* character, Cell cell) {
    if (!character) return;
    if (character->isMine()) {
        _layer.getHud().closeRevivalLayer();
        _layer.getHud().removeTargetBox();
    }
    character->revive(cell);
}

void BattleCharacters::teleport(Hero* character, Cell cell, const std::string& cause, int no) {
    if (!character) return;
    // The old path led on from the cell that the hero now leaves.
    character->setPath({});
    character->teleport(cell, cause, no);
}

void BattleCharacters::die(Hero* character) {
    // Makes a repeated message of the same death harmless to the state below.
    if (!character || character->isDead()) return;
    LOG_INFO("%s is dead", character->getName().c_str());
    // The hero's own method, not the one of this class, which would also report the cancelling and
    // make the hero wait.
    character->cancelCast();
    character->endAi();
    if (character->isMine()) {
        _battle.resetCoolTimes();
        _layer.showSmog(false);
        _layer.getOrders().endAiming();
        _battle.setTouchMode(TouchMode::Normal);
    }
    _layer.getUpdates().removeAllBuffs(character);
    character->setSelectedSkill(nullptr);
    character->setPath({});
    character->updateHp(0);
    _layer.getHud().updateInfo(character);
    character->setTarget(nullptr);
    character->die();
    // Comes last, so that this hero already counts among the dead.
    _layer.getEnd().checkDefeat();
}

}  // namespace game

/*
 * Carries out what heroes do on this client and reports the acts of the player's own hero until
 * the battle is over. An order sets a path, target or skill and starts an action; when that ends,
 * the on...Ended methods start the next one or, for the own hero, hand over to PlayerOrders.
 * Walking therefore goes cell by cell, and a skill passes through cast, onCastEnded and useSkill.
 * Hits through buffs and the end of a cast are passed on by the owner's client alone.
 */
#include "battle/scene/BattleHeroes.h"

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
#include "model/SkillNumbers.h"

namespace game {

void BattleHeroes::wait(Hero* hero) {
    if (hero && !hero->isDead()) hero->wait();
}

// --- Walking ---

bool BattleHeroes::sendHero(Cell cell, int slot, bool noMarker) {
    Hero* hero = _battle.getHero(slot);
    if (!hero || hero->isDead()) return false;
    const BattleGrid& grid = _battle.getGrid();
    if (hero->isMine()) {
        // The own hero gets a whole way, which may turn out empty; the order still counts as
        // taken.
        hero->setPath(findWay(grid, *hero, cell, _layer.getCamera().getCentreCell()));
    } else {
        // The others' steps come one by one.
        if (_battle.isOwner() && !hasRoom(grid, hero->getCell(), cell, hero->getSize())) return false;
        // Replaces whatever was left of the path, so another's hero has at most this one step
        // ahead.
        hero->setPath({cell});
    }
    if (!noMarker) _layer.getEffects().showClickAnimation(positionOf(cell), grid.isFree(cell));

    // Whoever walks already goes there after this step.
    const UnitState state = hero->getState();
    const bool canStart = state == UnitState::Wait || state == UnitState::NormalAttack;
    // In other states the path is only stored. For other players' heroes the end of a step or
    // skill picks it up through walk, and for all heroes the end of a revival does.
    if (canStart && !hero->getPath().empty()) walk(hero);
    return true;
}

// Takes a single step, to the front of the path. Every way out without a step halts the hero or
// passes on to onActionEnded.
void BattleHeroes::walk(Hero* hero) {
    if (!hero || hero->isDead()) return;
    if (hero->getPath().empty() || !canMove(hero)) {
        hero->halt();
        return;
    }
    const Cell from = hero->getCell();
    // A step to the cell the hero stands on counts as done: it is dropped, and the usual end of an
    // action decides what comes next.
    if (hero->getPath().front() == from) {
        hero->getPath().erase(hero->getPath().begin());
        onActionEnded(hero);
        return;
    }
    // The others' clients look for their ways themselves.
    const BattleGrid& grid = _battle.getGrid();
    const bool isFree =
        hero->isMine() ? clearWay(grid, *hero, _layer.getCamera().getCentreCell()) : isNextStepFree(grid, *hero);
    if (!isFree) {
        hero->halt();
        return;
    }
    const Cell to = hero->getPath().front();
    hero->walk(from, to);
    if (hero->isMine() && !_layer.getEnd().isOver()) report::move(ST_BOTH, hero->getId(), from, to);
    // One client alone may do this, or a single step would be punished once by each of them.
    if (!_battle.isOwner()) return;
    // Each step hurts.
    for (const auto& buff : hero->getBuffList())
        if (buff->is("shackles")) _layer.getLandings().strikeThroughBuff(buff->sender, buff->no, {}, {hero});
}

// --- Normal attacks ---

void BattleHeroes::attack(Hero* hero, bool special) {
    if (!hero || hero->isDead()) return;
    if (!canAttack(hero)) {
        hero->halt();
        return;
    }
    Unit* target = hero->getTarget();
    // A missing or fallen target is no hindrance of the hero's own, so it goes back to waiting
    // instead of being halted.
    if (!target || target->isDead()) {
        hero->wait();
        return;
    }
    hero->attack(target, special);
    // The swing has been shown by now. Others' blows, and those after the end, are neither
    // reported nor counted.
    if (!hero->isMine() || _layer.getEnd().isOver()) return;
    const int speed = hero->getAttackSpeed();
    // Carries the plain attack speed and, beside it, the seconds that the blow takes with the
    // hero's buffs.
    report::normalAttack({.st = ST_SHOW,
                          .unit = hero->getId(),
                          .orgAttSpd = speed,
                          .forAttSpd = secondsOfAttack(*hero, speed, hero->getBuffList()),
                          .recUnitList = {{target->getId()}},
                          .syncDataList = {hero, target},
                          .special = special});
    hero->countBlow();
}

// --- Skills: the caster's client begins them, the owner's client ends the cast, and the server lets them happen ---

void BattleHeroes::cast(Hero* hero, Skill* skill, Unit* target, Cell cell) {
    if (!hero || !skill || hero->isDead()) return;
    if (!canUseSkill(hero, skill)) {
        hero->halt();
        return;
    }
    // Skills aimed at a cell come without a target and leave the former one as it is.
    if (target) {
        hero->setTarget(target);
        if (hero->isMine()) _layer.getHud().makeTargetBox(target);
    }
    if (!hero->isMine()) hero->setSelectedSkill(skill);
    hero->cast(skill, target, cell);
    if (hero->isMine() && !_layer.getEnd().isOver())
        report::useSkill({.st = ST_SHOW,
                          .unit = hero->getId(),
                          .skillType = "casting",
                          .skillNo = skill->getNo(),
                          .targetUnit = target,
                          .target = cell});
    // Only these two kinds show the area they will strike. It is coloured by whose hero casts: the
    // player's own, an enemy or an ally.
    if (skill->getTargeting() != "NON_TARGET" && skill->getTargeting() != "SELF_RANGE") return;
    const bool isHostile = isEnemy(_battle.getMyHero(), hero);
    hero->getBlastBoard().show(*skill, hero->getHalfSize(), hero->getCell(), cell,
                               hero->isMine() ? BlastBoard::View::Mine
                               : isHostile    ? BlastBoard::View::Enemy
                                              : BlastBoard::View::Ally);
}

void BattleHeroes::cancelCast(Hero* hero) {
    if (!hero || hero->isDead()) return;
    // The board and the order mode are reset even if no cast has begun, so this also ends mere
    // aiming.
    hero->getCastBoard().clear();
    if (hero->isMine()) _battle.setOrderMode(OrderMode::Normal);
    // Without a running cast there is nothing to break off, and nothing is reported.
    if (hero->getState() != UnitState::Cast && !hero->isCasting()) return;
    hero->cancelCast();
    hero->setSelectedSkill(nullptr);
    hero->wait();
    if (hero->isMine() && !_layer.getEnd().isOver())
        report::useSkill({.st = ST_SHOW, .unit = hero->getId(), .skillType = "castCancel"});
}

void BattleHeroes::onCastEnded(Hero* hero, Skill* skill, Unit* target, Cell cell) {
    if (hero->isMine()) {
        _battle.setOrderMode(OrderMode::Normal);
        _layer.getHud().getBattleSkillLayer()->limitTouch(skill->getNo());
    }
    hero->setSelectedSkill(nullptr);
    // The hero only waits from here; the skill itself happens in useSkill.
    hero->wait();
    if (!_battle.isOwner()) return;
    report::useSkill({.st = ST_PROCESS,
                      .unit = hero->getId(),
                      .skillType = "startSkill",
                      .skillNo = skill->getNo(),
                      .targetUnit = target,
                      .target = cell});
    // The mark strikes its bearer at the end of every cast, on the owner's client only.
    for (const auto& buff : hero->getBuffList())
        if (buff->is("markOfSilence"))
            _layer.getLandings().strikeThroughBuff(buff->sender, SKILL_MARK_OF_SILENCE, {}, {hero});
}

void BattleHeroes::useSkill(Hero* hero, Skill* skill, Unit* target, Cell cell) {
    if (!hero || !skill || hero->isDead()) return;
    // The next cast may have begun before the server let this skill happen.
    if (hero->isMine() && hero->getState() == UnitState::Cast) cancelCast(hero);
    if (!canUseSkill(hero, skill)) {
        hero->halt();
        return;
    }
    // What is left of it begins where the charge does.
    if (skill->isCharge() && !hero->isMine()) hero->setPath({});
    hero->useSkill(skill, target, cell);
    // The cool time begins here and not in cast, so a cancelled cast costs none.
    if (hero->isMine()) _layer.getHud().getBattleSkillLayer()->beginCoolTime(skill->getNo());
}

void BattleHeroes::onSkillEnded(Hero* hero, Skill* skill) {
    // Start and goal are the same cell: the report tells where the charge came to a stop.
    if (skill->isCharge() && _battle.isOwner())
        report::move(ST_PROCESS, hero->getId(), hero->getCell(), hero->getCell());
    // Another one may have been chosen meanwhile.
    if (hero->getSelectedSkill() == skill) hero->setSelectedSkill(nullptr);
    // Others go on along the path they have left; what the own hero does next is for the player's
    // orders to say.
    if (hero->isMine())
        _layer.getOrders().onSkillEnded(*skill);
    else
        walk(hero);
}

// --- What comes after an action ---

void BattleHeroes::onActionEnded(Hero* hero) {
    // Casts and skills have callbacks of their own, so their states need no case here.
    switch (hero->getState()) {
        case UnitState::Walk:
            if (hero->isMine())
                _layer.getOrders().onStepEnded();
            else
                walk(hero);
            break;
        case UnitState::Revival:
            walk(hero);
            break;
        case UnitState::Dead:
            if (BattleTutorial* tutorial = _layer.getTutorial()) tutorial->onHeroFallen();
            break;
        case UnitState::NormalAttack:
            endSwing(hero);
            break;
        default:
            break;
    }
}

void BattleHeroes::endSwing(Hero* hero) {
    if (!hero->isMine()) {
        hero->wait();
        return;
    }
    hero->setRest(0);  // rounding must not cost them a turn
    BattleTutorial* tutorial = _layer.getTutorial();
    // If the tutorial answers true to the blow, the player's orders don't hear of the swing's end.
    if (!tutorial || !tutorial->countAttack(hero)) _layer.getOrders().onSwingEnded();
}

// --- Life and death, as the server says ---

void BattleHeroes::revive(Hero* hero, Cell cell) {
    if (!hero) return;
    if (hero->isMine()) {
        _layer.getHud().closeRevivalLayer();
        _layer.getHud().removeTargetBox();
    }
    hero->revive(cell);
}

void BattleHeroes::teleport(Hero* hero, Cell cell, const std::string& cause, int no) {
    if (!hero) return;
    // The old path began at the cell the hero is leaving.
    hero->setPath({});
    hero->teleport(cell, cause, no);
}

void BattleHeroes::die(Hero* hero) {
    // A second message about the same death changes nothing.
    if (!hero || hero->isDead()) return;
    LOG_INFO("%s is dead", hero->getName().c_str());
    hero->cancelCast();
    hero->endAi();
    if (hero->isMine()) {
        _battle.resetCoolTimes();
        _layer.showSmog(false);
        _layer.getOrders().endAiming();
        _battle.setOrderMode(OrderMode::Normal);
    }
    _layer.getUpdates().removeAllBuffs(hero);
    hero->setSelectedSkill(nullptr);
    hero->setPath({});
    // Comes before updateInfo, so that the display shows the empty life.
    hero->updateHp(0);
    _layer.getHud().updateInfo(hero);
    hero->setTarget(nullptr);
    hero->die();
    // Stands last, as it counts the dead and this hero must be among them.
    _layer.getEnd().checkDefeat();
}

}  // namespace game

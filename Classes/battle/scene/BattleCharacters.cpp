#include "battle/scene/BattleCharacters.h"

#include "battle/hud/BattleSkillLayer.h"
#include "battle/rules/BattleLibrary.h"
#include "battle/scene/BattleCamera.h"
#include "battle/scene/BattleEffects.h"
#include "battle/scene/BattleEnd.h"
#include "battle/scene/BattleHud.h"
#include "battle/scene/BattleLayer.h"
#include "battle/scene/BattleTutorial.h"
#include "battle/scene/PlayerOrders.h"
#include "battle/scene/UnitWays.h"
#include "engine/base/Log.h"
#include "network/NetworkManager.h"

namespace game {

void BattleCharacters::characterActionWait(BCharacter* character) {
    if (character && !character->isDead()) character->actionWait();
}

// --- Walking ---

bool BattleCharacters::characterSetMovePath(Cell cell, int slot, bool noMarker) {
    BCharacter* character = _battle.getCharacter(slot);
    if (!character || character->isDead()) return false;
    const BattleGrid& grid = _battle.getMatrixDataList();
    if (character->isMine()) {
        character->setPathList(findWay(grid, character, cell, _layer.getCamera().getCentreCell(), false));
    } else {
        // The others' steps come one by one.
        if (_battle.isOwner() &&
            !BattleLibrary::isValidCoordInSize(grid, character->getCell(), cell, character->getSize()))
            return false;
        character->setPathList({cell});
    }
    if (!noMarker)
        _layer.getEffects().showClickAnimation(AnimationProtocol::getPositionAtIndex(cell),
                                               BattleLibrary::isValidOneCoord(grid, cell));

    // Whoever walks already goes there after this step.
    const kUnitState state = character->getUnitState();
    const bool canStart = state == kUnitState::Wait || state == kUnitState::NormalAttack;
    if (canStart && !character->getPathList().empty()) characterActionWalk(character);
    return true;
}

void BattleCharacters::characterActionWalk(BCharacter* character) {
    if (!character || character->isDead()) return;
    if (character->getPathList().empty() || !BattleLibrary::isValidMove(character)) {
        character->halt();
        return;
    }
    const Cell from = character->getCell();
    if (character->getPathList().front() == from) {
        character->getPathList().erase(character->getPathList().begin());
        characterActionResultCommon(character);
        return;
    }
    // The others' clients look for their ways themselves.
    const BattleGrid& grid = _battle.getMatrixDataList();
    const bool isFree = character->isMine() ? clearWay(grid, character, _layer.getCamera().getCentreCell(), false)
                                            : isNextStepFree(grid, character);
    if (!isFree) {
        character->halt();
        return;
    }
    const Cell to = character->getPathList().front();
    character->actionWalk(from, to);
    if (character->isMine() && !_layer.getEnd().isGameClose())
        NetworkManager::move(ST_BOTH, character->getId(), from, to);
    if (!_battle.isOwner()) return;
    // Each step hurts.
    for (const auto& buff : character->getBuffList())
        if (buff->is("shackles")) _layer.getLandings().actionAddEffectForBuff(buff->sender, buff->no, {}, {character});
}

// --- Normal attacks ---

void BattleCharacters::characterActionNormalAttack(BCharacter* character, bool special) {
    if (!character || character->isDead()) return;
    if (!BattleLibrary::isValidAttack(character)) {
        character->halt();
        return;
    }
    Unit* target = character->getTargetUnit();
    if (!target || target->isDead()) {
        character->actionWait();
        return;
    }
    character->actionNormalAttack(target, special);
    if (!character->isMine() || _layer.getEnd().isGameClose()) return;
    const int speed = character->getAttSpeed();
    NetworkManager::normalAttack({.st = ST_SHOW,
                                  .unit = character->getId(),
                                  .orgAttSpd = speed,
                                  .forAttSpd = BattleLibrary::getAttSpd(character, speed, character->getBuffList()),
                                  .recUnitList = {{target->getId()}},
                                  .syncDataList = {character, target},
                                  .special = special});
    character->updateTriAtkCnt();
}

// --- Skills: the caster's client begins them, the owner's client ends the cast, and the server lets them happen ---

void BattleCharacters::characterActionCast(BCharacter* character, Skill* skill, Unit* target, Cell cell) {
    if (!character || !skill || character->isDead()) return;
    if (!BattleLibrary::isValidUseSkill(character, skill)) {
        character->halt();
        return;
    }
    if (target) {
        character->setTargetUnit(target);
        if (character->isMine()) _layer.getHud().makeTargetUnitBox(target);
    }
    if (!character->isMine()) character->setSelectedSkill(skill);
    character->actionCast(skill, target, cell);
    if (character->isMine() && !_layer.getEnd().isGameClose())
        NetworkManager::useSkill({.st = ST_SHOW,
                                  .unit = character->getId(),
                                  .skillType = "casting",
                                  .skillNo = skill->getNo(),
                                  .targetUnit = target,
                                  .target = cell});
    if (skill->getTargeting() != "NON_TARGET" && skill->getTargeting() != "SELF_RANGE") return;
    const bool isHostile = BattleLibrary::isEnemy(_battle.getMyCharacter(), character);
    character->getBlastBoard().setBlastBoard(*skill, character->getHalfSize(), character->getCell(), cell,
                                             character->isMine() ? BlastBoard::View::Mine
                                             : isHostile         ? BlastBoard::View::Enemy
                                                                 : BlastBoard::View::Ally);
}

void BattleCharacters::characterActionCastCancel(BCharacter* character) {
    if (!character || character->isDead()) return;
    character->getCastBoard().removeCastBoard();
    if (character->isMine()) _battle.setUnitMode(kUnitMode::Normal);
    if (character->getUnitState() != kUnitState::Cast && !character->isRunningCast()) return;
    character->castCancel();
    character->setSelectedSkill(nullptr);
    character->actionWait();
    if (character->isMine() && !_layer.getEnd().isGameClose())
        NetworkManager::useSkill({.st = ST_SHOW, .unit = character->getId(), .skillType = "castCancel"});
}

void BattleCharacters::characterActionResultCast(BCharacter* character, Skill* skill, Unit* target, Cell cell) {
    if (character->isMine()) {
        _battle.setUnitMode(kUnitMode::Normal);
        _layer.getHud().getBattleSkillLayer()->limitTouch(skill->getNo());
    }
    character->setSelectedSkill(nullptr);
    character->actionWait();
    if (!_battle.isOwner()) return;
    NetworkManager::useSkill({.st = ST_PROCESS,
                              .unit = character->getId(),
                              .skillType = "startSkill",
                              .skillNo = skill->getNo(),
                              .targetUnit = target,
                              .target = cell});
    constexpr int SKILL_OF_SILENCE = 95;
    for (const auto& buff : character->getBuffList())
        if (buff->is("markOfSilence"))
            _layer.getLandings().actionAddEffectForBuff(buff->sender, SKILL_OF_SILENCE, {}, {character});
}

void BattleCharacters::characterActionSkill(BCharacter* character, Skill* skill, Unit* target, Cell cell) {
    if (!character || !skill || character->isDead()) return;
    // The next cast may have begun before the server let this skill happen.
    if (character->isMine() && character->getUnitState() == kUnitState::Cast) characterActionCastCancel(character);
    if (!BattleLibrary::isValidUseSkill(character, skill)) {
        character->halt();
        return;
    }
    character->actionSkill(skill, target, cell);
    if (character->isMine()) _layer.getHud().getBattleSkillLayer()->beginCoolTime(skill->getNo());
}

void BattleCharacters::characterActionResultSkill(BCharacter* character, Skill* skill) {
    if (skill->isCharge() && _battle.isOwner())
        NetworkManager::move(ST_PROCESS, character->getId(), character->getCell(), character->getCell());
    // Another one may have been chosen meanwhile.
    if (character->getSelectedSkill() == skill) character->setSelectedSkill(nullptr);
    if (character->isMine())
        _layer.getOrders().onSkillEnded(*skill);
    else
        character->actionWait();
}

// --- What comes after an action ---

void BattleCharacters::characterActionResultCommon(BCharacter* character) {
    switch (character->getUnitState()) {
        case kUnitState::Walk:
            if (character->isMine())
                _layer.getOrders().onStepEnded();
            else
                characterActionWalk(character);
            break;
        case kUnitState::Revival:
            character->actionWait();
            break;
        case kUnitState::Dead:
            if (BattleTutorial* tutorial = _layer.getTutorial()) tutorial->onHeroFallen();
            break;
        case kUnitState::NormalAttack:
            endSwing(character);
            break;
        default:
            break;
    }
}

void BattleCharacters::endSwing(BCharacter* character) {
    if (!character->isMine()) {
        character->actionWait();
        return;
    }
    setNormalAtkDt(0);  // rounding must not cost them a turn
    BattleTutorial* tutorial = _layer.getTutorial();
    if (!tutorial || !tutorial->countAttack(character)) _layer.getOrders().onSwingEnded();
}

// --- Life and death, as the server says ---

void BattleCharacters::characterActionRevival(BCharacter* character, Cell cell) {
    if (!character) return;
    if (character->isMine()) {
        _layer.getHud().closeRevivalLayer();
        _layer.getHud().removeTargetUnitBox();
    }
    character->actionRevival(cell);
}

void BattleCharacters::characterActionTeleport(BCharacter* character, Cell cell, const std::string& cause, int no) {
    if (character) character->actionTeleport(cell, cause, no);
}

void BattleCharacters::characterActionDie(BCharacter* character) {
    if (!character || character->isDead()) return;
    LOG_INFO("%s is dead", character->getName().c_str());
    character->castCancel();
    character->endAI();
    if (character->isMine()) {
        _battle.resetAllCoolTime();
        _layer.updateSmogScreen(false);
        _layer.getOrders().endAiming();
        _battle.setUnitMode(kUnitMode::Normal);
    }
    _layer.getUpdates().removeAllBuff(character);
    character->setSelectedSkill(nullptr);
    character->setPathList({});
    character->updateHp(0);
    _layer.getHud().updateInfo(character);
    character->setTargetUnit(nullptr);
    character->actionDie();
    _layer.getEnd().checkDefeat();
}

}  // namespace game

/*
 * Carries out what monsters do: walking, normal attacks, casts, skills and dying. The same methods
 * run on every client, but the owner's client makes the choices, such as ways, cells and hits, and
 * reports them, while the others follow with the values they are given. A cast goes from cast() to
 * onCastEnded(), where the owner asks for the skill; useSkill() then performs it and
 * onSkillEnded() sets the monster free. Path, target and selected skill live on the monster and
 * tie these steps together, which is why forgetAll() clears them at death.
 */
#include "battle/scene/BattleMonsters.h"

#include <algorithm>
#include <array>

#include "battle/model/CellPlaces.h"
#include "battle/rules/BuffRules.h"
#include "battle/rules/Reach.h"
#include "battle/rules/SkillAreas.h"
#include "battle/rules/Speeds.h"
#include "battle/scene/BattleEnd.h"
#include "battle/scene/BattleHud.h"
#include "battle/scene/CastWarnings.h"
#include "battle/scene/UnitWays.h"
#include "battle/unit/BattleData.h"
#include "battle/unit/BattleField.h"
#include "battle/unit/BattleReports.h"
#include "battle/unit/Hero.h"
#include "battle/unit/Monster.h"
#include "battle/unit/SkillEffect.h"
#include "battle/unit/UnitEffects.h"
#include "battle/unit/UnitUpdates.h"
#include "core/SoundManager.h"
#include "core/Texts.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "model/Effect.h"
#include "model/GameData.h"
#include "model/MonsterNumbers.h"
#include "model/SkillNumbers.h"
#include "toolkit/ShortMessages.h"

namespace game {
namespace {

// The ice dragon breathes on the ground beside it, on the side where its target stands.
Cell getBreathCell(const Monster& dragon, Cell target) {
    // With a half size of 1, a range of 2, the dragon at {10, 10} and its target at {11, 14}, the
    // way is {1, 4}. As 1 is within the half size, a step of {1, 1} becomes {0, 1} and the breath
    // lands on {10, 13}. A target off both sides keeps the diagonal step.
    const int half = dragon.getHalfSize();
    const Cell way = target - dragon.getCell();
    Cell step = stepTowards(dragon.getCell(), target);
    // A target on the dragon's own cell gives no direction, so the way it faces is used instead.
    if (step == Cell{0, 0})
        step = STEPS[static_cast<size_t>(dragon.getDirection()) % STEPS.size()];
    else if (std::abs(way.x) <= half && way.y != 0)
        step.x = 0;
    else if (std::abs(way.y) <= half)
        step.y = 0;
    return dragon.getCell() + step * (half + dragon.getAttackRange());
}

// As many of the four cells at the end of its reach as there are players to threaten.
std::vector<Cell> drawLibertyCells(const BattleData& battle, const Monster& monster, int range) {
    std::array<Cell, 4> sides{{{0, 1}, {1, 0}, {-1, 0}, {0, -1}}};
    const auto count = std::min(static_cast<size_t>(battle.countLivingPlayers()), sides.size());
    std::vector<Cell> cells;
    for (size_t i = 0; i < count; ++i) {
        // Swapping each place with a random one from itself onwards shuffles just as much as is
        // needed, and no side can be drawn twice.
        std::swap(sides[i], sides[static_cast<size_t>(randomInt(static_cast<int>(i), 3))]);
        const Cell cell = monster.getCell() + sides[i] * (monster.getHalfSize() + range);
        // Cells that are not free are dropped without a replacement, so there may be fewer cells
        // than players, or none; cast() gives up on an empty list.
        if (battle.getGrid().isFree(cell)) cells.push_back(cell);
    }
    return cells;
}

// The players must stand on every one of these stones, or else the skill strikes all of them.
bool isLibertyAverted(BattleData& battle) {
    const auto& objects = battle.getTileObjects();
    // Two heroes on one stone count once, because the stones are told apart by their tile. With
    // three stones and heroes on only two of them, 2 is less than 3 and the skill is not averted.
    const auto stones = std::count_if(objects.begin(), objects.end(),
                                      [](const auto& object) { return object->optionKey == "liberty"; });
    std::vector<Cell> taken;
    for (const auto& [slot, hero] : battle.getAllHeroes())
        for (const auto& buff : hero->getBuffList())
            if (buff->is("liberty") && std::find(taken.begin(), taken.end(), buff->tile) == taken.end())
                taken.push_back(buff->tile);
    LOG_DEBUG("%zu of %td stones are taken", taken.size(), stones);
    return static_cast<std::ptrdiff_t>(taken.size()) >= stones;
}

// The server takes the monsters' places from the owner's client.
std::vector<const Unit*> listMonsters(const BattleData& battle) {
    std::vector<const Unit*> monsters;
    for (const auto& [no, monster] : battle.getAllMonsters()) monsters.push_back(monster);
    return monsters;
}

// No value means the search for a way is not bound to a window; otherwise the window is given by
// the cell where the monster stands now.
std::optional<Cell> windowOf(const Monster& monster, bool wholeGrid) {
    return wholeGrid ? std::nullopt : std::optional(monster.getCell());
}

}  // namespace

void BattleMonsters::wait(Monster* monster) {
    if (monster && !monster->isDead()) monster->wait();
}

// --- Walking ---

bool BattleMonsters::sendMonster(Cell cell, int no, bool wholeGrid) {
    Monster* monster = _battle.getMonster(no);
    if (!monster || monster->isDead()) return false;
    // A monster that may not roam never gets a path from here and is put back to waiting.
    if (monster->getRoam() == 0) {
        monster->wait();
        return false;
    }
    // The new path replaces the old one even while the monster is busy; onActionEnded() takes it
    // up later.
    monster->setPath(findWay(_battle.getGrid(), *monster, cell, windowOf(*monster, wholeGrid)));
    // Whoever is busy goes there afterwards.
    if (monster->getState() == UnitState::Wait && !monster->getPath().empty()) walk(monster, wholeGrid);
    // True also while the monster is still walking, even if no path was found to the new cell.
    return !monster->getPath().empty() || monster->getState() == UnitState::Walk;
}

void BattleMonsters::walk(Monster* monster, bool wholeGrid) {
    if (!monster || monster->isDead()) return;
    if (monster->getPath().empty() || !canMove(monster)) {
        monster->halt();
        return;
    }
    const Cell from = monster->getCell();
    // A first cell equal to the monster's own would be a step to nowhere. It is dropped, and
    // onActionEnded() decides how a walking monster goes on. As each such round shortens the path
    // by one cell, the calls between the two methods come to an end.
    if (monster->getPath().front() == from) {
        monster->getPath().erase(monster->getPath().begin());
        onActionEnded(monster);
        return;
    }
    // The others go where the owner's monsters went.
    const bool isOwner = _battle.isOwner();
    if (isOwner && !clearWay(_battle.getGrid(), *monster, windowOf(*monster, wholeGrid))) {
        monster->halt();
        return;
    }
    const Cell to = monster->getPath().front();
    monster->walk(from, to);
    if (isOwner) report::move(ST_BOTH, monster->getId(), from, to);
}

void BattleMonsters::onActionEnded(Monster* monster) {
    const UnitState state = monster->getState();
    // Other states, such as casting, have their own endings and must not be cut short from here.
    if (state != UnitState::Dead && state != UnitState::NormalAttack && state != UnitState::Walk) return;
    monster->getAi().setStandbyTime(0);
    if (state == UnitState::Dead) return;
    // Its prey may have come to meet it.
    const Unit* target = monster->getTarget();
    // Only the owner breaks off a walk for prey within reach, and not during a pattern, whose
    // moves are to be finished. The rest of the path is otherwise walked cell by cell, without a
    // window if there is no target.
    if (_battle.isOwner() && target && !monster->getPatterns().isInPattern() && isInAttackRange(monster, target))
        monster->halt();
    else if (state == UnitState::Walk && !monster->getPath().empty())
        walk(monster, !target);
    else
        monster->wait();
}

// --- Normal attacks ---

void BattleMonsters::attack(Monster* monster, Cell cell) {
    if (!monster || monster->isDead()) return;
    if (!canAttack(monster)) {
        monster->halt();
        return;
    }
    Unit* target = monster->getTarget();
    if (!target || target->isDead()) {
        monster->wait();
        return;
    }
    const bool isOwner = _battle.isOwner();
    // The owner works out the cell itself and ignores the one handed in; other clients use the
    // cell they are given. Only the ice dragon aims at a cell of its own, all others get a default
    // Cell.
    if (isOwner) cell = monster->getNo() == ICE_DRAGON ? getBreathCell(*monster, target->getCell()) : Cell();
    monster->attack(target, cell);
    if (!isOwner) return;
    const int speed = monster->getAttackSpeed();
    report::normalAttack({.st = ST_SHOW,
                          .unit = monster->getId(),
                          .orgAttSpd = speed,
                          .forAttSpd = secondsOfAttack(*monster, speed, monster->getBuffList()),
                          .recUnitList = {{target->getId()}},
                          .syncDataList = {monster},
                          .target = cell});
}

// --- Casts ---

void BattleMonsters::cast(Monster* monster, Skill* skill, Unit* target, Cell cell) {
    if (!monster || !skill || monster->isDead()) return;
    const int no = skill->getNo();
    const bool isOwner = _battle.isOwner();
    std::vector<Cell> blast;
    // The cells are drawn at random, so only the owner may draw them. They travel in the report,
    // as another draw elsewhere would give different ones.
    if (isOwner && no == SKILL_UNLEASHED_POWER) blast = drawLibertyCells(_battle, *monster, skill->getRange());
    if (!canUseSkill(monster, skill) || (isOwner && no == SKILL_UNLEASHED_POWER && blast.empty())) {
        monster->halt();
        return;
    }
    if (no == SKILL_STARE && target)
        SoundManager::playNumberedEffect(CHANNEL_NON_EFFECT, 0, "fx_skill_121.mp3", false,
                                         getHearingDistance(monster->getCell()));
    // This skill ignores the target handed in and picks its own. It has to happen before the
    // report below, which carries the target. If nobody is found, the monster keeps the target it
    // had.
    if (no == SKILL_STONE_GAZE) target = monster->findMostHated();
    if (target) monster->setTarget(target);
    if (isOwner)
        report::useSkill({.st = no == SKILL_STONE_GAZE || no == SKILL_UNLEASHED_POWER ? ST_BOTH : ST_SHOW,
                          .unit = monster->getId(),
                          .skillType = "casting",
                          .skillNo = no,
                          .targetUnit = target,
                          .target = cell,
                          .blastPtList = std::move(blast),
                          .syncDataList = listMonsters(_battle)});
    // The selected skill must be set before the message below appears, since the message's
    // condition compares against it.
    monster->setSelectedSkill(skill);
    monster->cast(skill, target, cell);
    _warnings.warnOfCast(monster, skill, target, cell);
    // The condition ties the message to this very cast: it fails once the cast ends or another
    // skill is selected. Holding references keeps monster and skill alive for as long as the
    // condition may be asked.
    showAbove(
        COLOR_CORAL, monster->getName(), text("0610") + skill->getName() + text("0611"),
        [caster = RefPtr<Monster>(monster), skill = RefPtr<Skill>(skill)] {
            return caster->isCasting() && caster->getSelectedSkill() == skill;
        },
        monster->getNo() == _battle.getBossNo());
}

// Clears the cast without choosing what comes next or reporting anything, so that both
// cancelCast() and forgetAll() can use it.
void BattleMonsters::breakCast(Monster* monster) {
    _warnings.breakOff(monster);
    monster->cancelCast();
    monster->setSelectedSkill(nullptr);
}

void BattleMonsters::cancelCast(Monster* monster) {
    if (!monster || monster->isDead()) return;
    breakCast(monster);
    monster->wait();
    if (_battle.isOwner()) report::useSkill({.st = ST_SHOW, .unit = monster->getId(), .skillType = "castCancel"});
}

void BattleMonsters::onCastEnded(Monster* monster, Skill* skill, Unit* target, Cell cell) {
    // The other clients stop here and wait; the skill itself begins for them through useSkill().
    if (!_battle.isOwner()) {
        monster->setSelectedSkill(nullptr);
        monster->wait();
        return;
    }
    // What was possible when the cast began may have changed meanwhile, for example through a
    // buff, so it is checked again and the cast is called off for everyone.
    if (!canUseSkill(monster, skill)) {
        cancelCast(monster);
        return;
    }
    std::vector<Hit> hits;
    // Only for this skill are the hits settled at the end of the cast. If it was averted, the
    // skill is still reported, but with an empty list.
    if (skill->getNo() == SKILL_UNLEASHED_POWER && !isLibertyAverted(_battle)) {
        SoundManager::playSoundWithPitch(CHANNEL_EFFECT, "fx_harpy_natt.mp3", false, 0.7f, 0, 1);
        const int range = getLibertyRange(*skill);
        for (const auto& [slot, hero] : _battle.getAllHeroes())
            if (!hero->isDead() && isInRange(range, monster, hero)) hits.push_back({hero->getId()});
    }
    report::useSkill({.st = ST_PROCESS,
                      .unit = monster->getId(),
                      .skillType = "startSkill",
                      .skillNo = skill->getNo(),
                      .targetUnit = target,
                      .target = cell,
                      .recUnitList = std::move(hits),
                      .syncDataList = listMonsters(_battle)});
}

// --- Skills, once the server lets them happen ---

void BattleMonsters::useSkill(Monster* monster, Skill* skill, Unit* target, Cell cell) {
    startMonsterSkill(monster, skill, target, cell, {});
}

void BattleMonsters::useSkill(Monster* monster, Skill* skill, const std::vector<Unit*>& units) {
    // Here the units are already known, so there is no single target and the monster's own cell
    // stands in for the aim. The null check is needed before that cell is read.
    if (monster) startMonsterSkill(monster, skill, nullptr, monster->getCell(), units);
}

void BattleMonsters::startMonsterSkill(Monster* monster, Skill* skill, Unit* target, Cell cell,
                                       const std::vector<Unit*>& units) {
    if (!monster || !skill || monster->isDead()) return;
    // Checked once more, as time passes between the owner's request and this call.
    if (canUseSkill(monster, skill))
        monster->useSkill(skill, target, cell, units);
    else
        monster->halt();
}

void BattleMonsters::onSkillEnded(Monster* monster, Skill* skill) {
    // A charge ends somewhere without steps reported by walk(), so the cell reached is sent as
    // both start and end of a move.
    if (skill->isCharge()) report::move(ST_PROCESS, monster->getId(), monster->getCell(), monster->getCell());
    monster->setSelectedSkill(nullptr);
    monster->wait();
}

void BattleMonsters::leap(Monster* monster, int skillNo, Unit* before, Unit* next, Cell cell, int chainLightningCount) {
    Skill* skill = monster && !monster->isDead() ? monster->getSkill(skillNo) : nullptr;
    if (!skill) return;
    if (skillNo == SKILL_CHAIN_LIGHTNING) {
        leapOn(monster, skill, before, next, cell, chainLightningCount);
    } else if (skillNo == SKILL_CALL_MINIONS && next) {
        const Effect* effect = gameData().findEffect(skill->getEffectData()["blast"].asInt());
        Sprite* picture = makeEffectOn(next, effect);
        if (!picture) return;
        picture->setScale(1);
        next->getRoot()->addChild(picture, effect->getZOrder() + next->getRoot()->getZOrder());
    }
}

// Lightning goes from one player to the next one nearby, until it has no leaps left.
void BattleMonsters::leapOn(Monster* monster, Skill* skill, Unit* before, Unit* next, Cell cell, int leaps) {
    // A search is made only when no next unit was handed in. The first hero in range is taken in
    // the order of the list, not the nearest one.
    if (leaps >= 2 && !next && before && before->getUnitType() == UnitType::Hero) {
        const int range = skill->getRange() + before->getHalfSize();
        for (const auto& [slot, hero] : _battle.getAllHeroes()) {
            // Only the hero struck last is left out, so lightning may return to one it struck
            // earlier.
            if (next || hero == before || hero->isDead()) continue;
            if (isInRange(range, before->getCell(), hero)) next = hero;
        }
    }
    // The chain is over when leaps or heroes run out. The full count is restored for the next use
    // of the skill.
    if (leaps < 2 || !next || !before) {
        skill->setChainLightningCount(skill->getFullChainLightningCount());
        return;
    }
    // A call with 3 leaps leaves 2, a call with 2 leaves 1, and a call with 1 ends the chain
    // above.
    skill->setChainLightningCount(leaps - 1);
    SkillEffect* lightning = SkillEffect::create();
    lightning->setField(&_field);
    lightning->setSkill(skill);
    lightning->setUnit(monster);
    lightning->setTarget(next);
    lightning->setTargetCell(cell);
    _field.getMap()->addChild(lightning, Z_FLYING);
    // The bolt starts at the unit struck before, not at the monster that cast it.
    const Vec2 start = positionOf(before->getCell());
    lightning->startAnimation(0, &start);
    if (_battle.isOwner()) report::actionAddEffect(monster->getId(), skill->getNo(), before, next, cell, leaps);
}

// --- Death ---

void BattleMonsters::teleport(Monster* monster, Cell cell, const std::string& cause, int no) {
    if (monster) monster->teleport(cell, cause, no);
}

void BattleMonsters::die(Monster* monster) {
    // A second report of the same death ends here, so the battle is not checked for its end twice.
    if (!monster || monster->isDead()) return;
    // Buffs, cast, target and path go first, so nothing of them outlasts the monster's change to
    // dead.
    forgetAll(monster);
    monster->die();
    monster->updateHp(0);
    _hud.updateInfo(monster);
    _end.checkClear(monster);
}

// Shows a monster that is dead already: the same clean-up as in die(), but without the check
// whether the battle is won. The monster must not be null.
void BattleMonsters::lieDead(Monster* monster) {
    forgetAll(monster);
    monster->showAsDead();
    monster->updateHp(0);
    _hud.updateInfo(monster);
}

// Only its shadow is left: nobody aims at it any more.
void BattleMonsters::onFaded(Monster* monster) {
    // The box may have moved on to another unit by now, and that one must keep it.
    if (_hud.getTargetBoxUnit() == monster) _hud.removeTargetBox();
}

void BattleMonsters::forgetAll(Monster* monster) {
    _field.getUpdates().removeAllBuffs(monster);
    // Clearing the selected skill here also ends the message that cast() put up.
    breakCast(monster);
    monster->setTarget(nullptr);
    monster->setPath({});
}

}  // namespace game
